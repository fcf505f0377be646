/*
 * Reads two tables of the same three columns, one keyed by number and one by name, and writes each
 * as XML under a `texts` root. Numbered texts stay in a map for lookup and come out in ascending
 * id order. Named ones go straight into the XML in row order.
 */
#include "tools/content_builder/text_table.h"

#include <algorithm>

#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/data/xml.h"
#include "tools/content_builder/tab_table.h"

namespace builder {
namespace {
using foundation::ParseNumber, platform::Error, platform::XmlElement;

constexpr std::string_view Heading = "key\ttext\tused for";

// Accepts ASCII only: "ok_2" passes, "2ok" and "" do not. The test for empty must come first,
// since `front()` needs a character.
bool IsTag(std::string_view key) {
  const auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; };
  const auto isLetterOrDigit = [&](char c) { return isLetter(c) || foundation::IsDigit(c); };
  return !key.empty() && isLetter(key.front()) && std::ranges::all_of(key, isLetterOrDigit);
}
}  // namespace

TextTable::TextTable(std::string_view source) {
  ForEachRow(source, Heading, [&](Cells row) {
    const auto id = ParseNumber<int32_t>(row[0]);
    if (!texts.emplace(id, row[1]).second) throw Error("the id {} is there twice", id);
  });
}

const std::string& TextTable::Get(std::string_view id) const {
  const auto entry = texts.find(ParseNumber<int32_t>(id));
  if (entry == texts.end()) throw Error("the text table has no id {}", id);
  // The reference points into the map and lasts as long as the table; CheckRule keeps views of it.
  return entry->second;
}

std::string TextTable::ToXml() const {
  XmlElement root{"texts"};
  // No tag may begin with a digit. The client drops the first character.
  for (const auto& [id, text] : texts) root.children.push_back({fmt::format("t{}", id), text});
  return root.ToString();
}

std::string LanguageTableXml(const std::string& source) {
  XmlElement root{"texts"};
  ForEachRow(source, Heading, [&](Cells row) {
    const std::string key(row[0]);
    if (!IsTag(key)) throw Error("the key \"{}\" cannot be a tag", key);
    // Must run before the row is added, or the key would find itself.
    if (root.FindChild(key)) throw Error("the key {} is there twice", key);
    root.children.push_back({key, std::string(row[1])});
  });
  return root.ToString();
}
}  // namespace builder
