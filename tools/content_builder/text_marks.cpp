/*
 * Replaces each "@{id}" in a text by the table's entry, escaped for the kind of file it goes into.
 */
#include "tools/content_builder/text_marks.h"

#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

namespace builder {
namespace {
constexpr std::string_view Opening = "@{";

struct Escape {
  std::string_view extension;
  std::string_view plain;
  std::string_view escaped;
};

// Each form's own escape character comes first. No text holds a control character.
constexpr Escape Escapes[] = {
    {".json", "\\", "\\\\"}, {".json", "\"", "\\\""},  {".xml", "&", "&amp;"},  {".xml", "<", "&lt;"},
    {".xml", ">", "&gt;"},   {".xml", "\"", "&quot;"}, {".xml", "'", "&apos;"},
};

std::string Escaped(std::string text, std::string_view extension) {
  // Rows run in order over the same text. With the quote before the backslash, the backslash that
  // escapes a quote would itself be doubled.
  for (const Escape& row : Escapes) {
    if (row.extension == extension) text = foundation::ReplaceAll(text, row.plain, row.escaped);
  }
  return text;
}
}  // namespace

std::string FillMarks(std::string_view source, const TextTable& texts, std::string_view extension) {
  std::string filled;
  for (size_t start; (start = source.find(Opening)) != source.npos;) {
    const std::string_view before = source.substr(0, start);
    filled += before;
    source.remove_prefix(start + Opening.size());
    // In "@@{" the mark is found at the second "@". The first is already copied, so adding "{"
    // gives a plain "@{".
    if (before.ends_with('@')) {
      filled += '{';
      continue;
    }
    const std::string_view id = source.substr(0, source.find_first_not_of("0123456789"));
    source.remove_prefix(id.size());
    if (id.empty() || !source.starts_with('}')) {
      throw platform::Error("\"@{{{}\" names no text; a plain \"@{{\" is written \"@@{{\"", id);
    }
    source.remove_prefix(1);
    // Goes to `filled`, which is not searched again, so a mark inside a text stays unfilled.
    filled += Escaped(texts.Get(id), extension);
  }
  return filled += source;
}
}  // namespace builder
