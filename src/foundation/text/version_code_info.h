#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// A version such as "1.0.12".
class VersionCodeInfo {
 public:
  // A part that is no integer counts as 0. The empty text has no parts.
  explicit VersionCodeInfo(std::string_view version);

  // 1 if this one is greater, -1 if it is smaller. Only the parts that both have count: 1.2 equals 1.2.5.
  int Compare(const VersionCodeInfo& other) const;
  std::string ToString() const;

 private:
  std::vector<int32_t> tags;
};
