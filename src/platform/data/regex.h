#pragma once

#include <memory>
#include <string_view>
#include <vector>

namespace platform {
// A compiled regular expression over UTF-8; a broken byte in a text counts as U+001A. Patterns may come from
// data: a search that would take too long raises. Copies share the compiled form, and any thread may search.
class Regex {
 public:
  enum class Case { Exact, Ignored };

  // Raises for a pattern that does not compile, as one of 10 KB does not.
  explicit Regex(std::string_view pattern, Case letterCase = Case::Exact);

  // Anywhere in the text.
  bool IsMatch(std::string_view text) const;
  // From left to right, without overlap, empty ones included: after one, the search goes on a character
  // later. They lie in `text`.
  std::vector<std::string_view> Matches(std::string_view text) const;

 private:
  struct Compiled;
  class Search;

  std::shared_ptr<const Compiled> compiled;
};
}  // namespace platform
