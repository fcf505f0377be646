#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace builder {
// The client's texts by their ids.
class TextTable {
 public:
  // From rows of id, text and use. Raises for a damaged row and for an id that is there twice.
  explicit TextTable(std::string_view source);

  // `id` is decimal, as the sources write it. Raises if the table lacks it.
  const std::string& Get(std::string_view id) const;
  std::string ToXml() const;

 private:
  std::map<int32_t, std::string> texts;
};

// The UI language table as the client reads it, from rows of key, text and use. Raises for a damaged row, and
// for a key that is there twice or cannot be a tag.
std::string LanguageTableXml(const std::string& source);
}  // namespace builder
