#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/data/ordered_map.h"

namespace platform {
// Switches that choose among the variants of a shader. Any name can be set; at first all are off.
class Keywords {
 public:
  void Set(std::string_view keyword, bool on) { switches.Set(keyword, on); }
  bool IsOn(std::string_view keyword) const;
  // In the order in which they were first set.
  std::vector<std::string> ListOn() const;

 private:
  OrderedMap<std::string, bool> switches;  // keywords that are off stay, so that switching allocates nothing
};
}  // namespace platform
