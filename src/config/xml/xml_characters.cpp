#include "config/xml/xml_characters.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdint>
#include <span>

#include "foundation/text/text_utils.h"
#include "platform/data/utf8.h"

namespace config {
namespace {
struct Entity {
  std::string_view reference;
  char character;
};
// In the order of `ReplaceEntities`.
constexpr Entity Entities[] = {
    {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&quot;", '"'}, {"&apos;", '\''}};

struct Range {
  char32_t first;
  char32_t last;
};
constexpr Range Allowed[] = {
    {' ', 0xD7FF}, {'\t', '\n'}, {'\r', '\r'}, {0xE000, 0xFFFD}, {0x10000, 0x10FFFF}};
constexpr Range NameStarts[] = {{'a', 'z'},       {'A', 'Z'},       {'_', '_'},       {':', ':'},
                                {0xC0, 0xD6},     {0xD8, 0xF6},     {0xF8, 0x2FF},    {0x370, 0x37D},
                                {0x37F, 0x1FFF},  {0x200C, 0x200D}, {0x2070, 0x218F}, {0x2C00, 0x2FEF},
                                {0x3001, 0xD7FF}, {0xF900, 0xFDCF}, {0xFDF0, 0xFFFD}, {0x10000, 0xEFFFF}};
constexpr Range LaterInNames[] = {{'0', '9'}, {'-', '.'}, {0xB7, 0xB7}, {0x300, 0x36F}, {0x203F, 0x2040}};

constexpr bool IsIn(std::span<const Range> ranges, char32_t point) {
  return std::ranges::any_of(ranges,
                             [&](Range range) { return point >= range.first && point <= range.last; });
}
constexpr bool IsAllowed(char32_t point) { return IsIn(Allowed, point); }
constexpr bool StartsName(char32_t point) { return IsIn(NameStarts, point); }
constexpr bool ContinuesName(char32_t point) { return StartsName(point) || IsIn(LaterInNames, point); }

constexpr uint8_t AsciiCount = 0x80;

// Nearly all of a table is ASCII, so for that the answers are worked out beforehand.
template <bool Fits(char32_t)>
constexpr auto FittingAscii = [] {
  std::array<bool, UINT8_MAX + 1> answers = {};
  for (uint8_t byte = 0; byte < AsciiCount; ++byte) answers[byte] = Fits(byte);
  return answers;
}();

// In bytes: how far from its start the text has only characters that fit.
template <bool Fits(char32_t)> size_t FittingSize(std::string_view text) {
  size_t size = 0;
  while (true) {
    while (size < text.size() && FittingAscii<Fits>[static_cast<uint8_t>(text[size])]) ++size;
    if (size == text.size() || static_cast<uint8_t>(text[size]) < AsciiCount) return size;
    std::string_view rest = text.substr(size);
    const std::optional<char32_t> point = platform::TakeCodePoint(rest);
    if (!point || !Fits(*point)) return size;
    size = text.size() - rest.size();
  }
}
}  // namespace

std::string WithPlainLineEnds(std::string_view text) {
  std::string plain;
  plain.reserve(text.size());
  for (size_t end; (end = text.find('\r')) != text.npos;) {
    plain.append(text.substr(0, end));
    text.remove_prefix(end + 1);
    if (!text.starts_with('\n')) plain += '\n';
  }
  plain.append(text);
  return plain;
}

size_t FindForbiddenCharacter(std::string_view text) {
  const size_t size = FittingSize<IsAllowed>(text);
  return size == text.size() ? text.npos : size;
}

size_t NameSize(std::string_view text) {
  if (text.empty()) return 0;
  const bool hasStart = FittingAscii<StartsName>[static_cast<uint8_t>(text.front())] ||
                        FittingSize<StartsName>(foundation::FirstCharacter(text)) > 0;
  return hasStart ? FittingSize<ContinuesName>(text) : 0;
}

std::optional<std::string> ResolveReference(std::string_view reference) {
  const Entity* entity = std::ranges::find(Entities, reference, &Entity::reference);
  if (entity != std::end(Entities)) return std::string(1, entity->character);
  if (!reference.starts_with("&#")) return std::nullopt;

  const bool isHex = reference.starts_with("&#x");
  reference.remove_prefix(isHex ? 3 : 2);
  uint32_t point = 0;
  const auto [end, error] = std::from_chars(reference.begin(), reference.end(), point, isHex ? 16 : 10);
  const bool isSound = error == std::errc() && std::string_view(end, reference.end()) == ";";
  return isSound && IsAllowed(point) ? std::optional(platform::ToUtf8(point)) : std::nullopt;
}

std::string ReplaceEntities(std::string_view text) {
  std::string result(text);
  for (const auto& [reference, character] : Entities) {
    result = foundation::ReplaceAll(result, reference, {&character, 1});
  }
  return result;
}

std::string EscapeForXml(std::string_view text) {
  std::string escaped;
  for (const char byte : text) {
    const Entity* entity = std::ranges::find(Entities, byte, &Entity::character);
    if (entity != std::end(Entities)) {
      escaped += entity->reference;
    } else if (byte == '\n' || byte == '\r') {
      escaped += byte == '\n' ? "&#10;" : "&#13;";
    } else {
      escaped += byte;
    }
  }
  return escaped;
}
}  // namespace config
