/*
 * Splits a line at its spaces and hands out the words in order; a run of numbers ends before the
 * first word that isn't one.
 */
#include "tools/content_builder/line_words.h"

#include <algorithm>
#include <optional>

#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"

namespace builder {
// The words are views into `line`, so its text must outlive this object.
LineWords::LineWords(std::string_view line, const std::vector<std::string_view>& once)
    : words(foundation::Split(line, ' ')) {
  // An empty word would end a run of numbers too early.
  std::erase(words, "");
  for (const std::string_view word : once) {
    if (std::ranges::count(words, word) > 1) throw platform::Error("\"{}\" is there twice", word);
  }
}

std::vector<float> LineWords::TakeNumbers() {
  std::vector<float> numbers;
  for (; !AreTaken(); ++next) {
    const std::optional<float> number = foundation::TryParseNumber<float>(words[next]);
    if (!number) break;
    numbers.push_back(*number);
  }
  return numbers;
}
}  // namespace builder
