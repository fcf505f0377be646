/*
 * Trims, replaces and counts in UTF-8 texts by telling the bytes that begin a character from those
 * that continue one. Trimming steps over whole characters, since a wide blank takes two or three
 * bytes. It returns views into the given text, while replacing and lower-casing build new strings.
 */
#include "foundation/text/text_utils.h"

#include <algorithm>

namespace foundation {
namespace {
constexpr std::string_view NarrowBlanks = " \t\n\v\f\r";
constexpr std::string_view WideBlanks =
    "\u0085\u00A0\u1680\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200A\u2028\u2029\u202F"
    "\u205F\u3000";

bool BeginsCharacter(char byte) { return (byte & 0xC0) != 0x80; }

// Needs a text that is not empty, since the size less one would wrap round. Where no byte begins a
// character, the whole text comes back.
std::string_view LastCharacter(std::string_view text) {
  size_t start = text.size() - 1;
  while (start > 0 && !BeginsCharacter(text[start])) --start;
  return text.substr(start);
}

bool IsBlank(std::string_view character) {
  if (character.size() == 1) return NarrowBlanks.find(character.front()) != NarrowBlanks.npos;
  // Stray or cut-off bytes can match inside the list, so the place must begin a character, and
  // that one must be the same in full. The first two bytes of U+2000 are found here, but the
  // character there has three.
  const size_t place = WideBlanks.find(character);
  return place != WideBlanks.npos && BeginsCharacter(WideBlanks[place]) &&
         FirstCharacter(WideBlanks.substr(place)) == character;
}

std::string ReplaceAt(size_t place, std::string_view text, size_t oldSize, std::string_view newValue) {
  std::string result(text);
  if (place != text.npos) result.replace(place, oldSize, newValue);
  return result;
}
}  // namespace

std::string_view Trim(std::string_view text) {
  while (!text.empty() && IsBlank(FirstCharacter(text))) text.remove_prefix(FirstCharacter(text).size());
  return TrimEnd(text);
}

std::string_view TrimEnd(std::string_view text) {
  while (!text.empty() && IsBlank(LastCharacter(text))) text.remove_suffix(LastCharacter(text).size());
  return text;
}

std::string ReplaceAll(std::string_view text, std::string_view oldValue, std::string_view newValue) {
  std::string result;
  // An empty oldValue would be found again and again without end, so it stops the loop at once.
  // With "aa" replaced by "b", "aaa" becomes "ba".
  for (size_t place; !oldValue.empty() && (place = text.find(oldValue)) != text.npos;) {
    result.append(text.substr(0, place)).append(newValue);
    text.remove_prefix(place + oldValue.size());
  }
  return result += text;
}

std::string LowerCased(std::string_view text) {
  std::string lower(text);
  std::ranges::transform(lower, lower.begin(), ToLower);
  return lower;
}

size_t CountCharacters(std::string_view text) { return std::ranges::count_if(text, BeginsCharacter); }

std::string_view FirstCharacter(std::string_view text) {
  size_t size = 1;
  while (size < text.size() && !BeginsCharacter(text[size])) ++size;
  return text.substr(0, size);
}
}  // namespace foundation

// An empty oldValue is found at startAt itself, so newValue is put in there. A startAt past the
// end finds nothing.
std::string CommonUtils::ReplaceFirst(std::string_view input, std::string_view oldValue,
                                      std::string_view newValue, size_t startAt) {
  return foundation::ReplaceAt(input.find(oldValue, startAt), input, oldValue.size(), newValue);
}

std::string CommonUtils::ReplaceLast(std::string_view input, std::string_view oldValue,
                                     std::string_view newValue) {
  return foundation::ReplaceAt(input.rfind(oldValue), input, oldValue.size(), newValue);
}
