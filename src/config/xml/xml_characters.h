#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

// What XML allows in a document and in a name, and how it writes the characters of its markup in a text.
namespace config {
constexpr bool IsXmlBlank(char byte) { return byte == ' ' || byte == '\n' || byte == '\t'; }

// "\r\n" and a lone "\r" become "\n".
std::string WithPlainLineEnds(std::string_view text);
// The place of the first byte that is no UTF-8 or begins a character that XML forbids; `npos` without one.
size_t FindForbiddenCharacter(std::string_view text);
// The length of the name with which the text begins; 0 if it begins with none.
size_t NameSize(std::string_view text);

// What "&lt;", "&#60;" or "&#x3C;" stands for. None for an unknown entity or a forbidden character.
std::optional<std::string> ResolveReference(std::string_view reference);
// Replaces the five entities one after the other, so "&amp;quot;" ends as a quote mark but "&amp;lt;" as
// "&lt;". Any other "&" stays.
std::string ReplaceEntities(std::string_view text);
// Escapes line ends, too.
std::string EscapeForXml(std::string_view text);
}  // namespace config
