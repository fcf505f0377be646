#pragma once

#include <string_view>
#include <vector>

namespace builder {
// The words of a line that describes something, which are taken one by one.
class LineWords {
 public:
  // Raises if one of the words in `once` is there twice.
  LineWords(std::string_view line, const std::vector<std::string_view>& once);

  bool AreTaken() const { return next == words.size(); }
  std::string_view Take() { return words[next++]; }
  // Those that come next; none before another word.
  std::vector<float> TakeNumbers();

 private:
  std::vector<std::string_view> words;
  size_t next = 0;
};
}  // namespace builder
