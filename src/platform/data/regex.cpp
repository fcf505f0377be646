#include "platform/data/regex.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <optional>
#include <string>

#include "platform/core/error.h"

namespace platform {
namespace {
constexpr uint32_t MatchLimit = 1'000'000;  // steps: some tens of milliseconds
constexpr uint32_t HeapLimitKb = 20'000;

template <class T> using Owned = std::unique_ptr<T, void (*)(T*)>;

std::string Describe(int code) {
  PCRE2_UCHAR words[256] = {};
  pcre2_get_error_message(code, words, std::size(words));
  return reinterpret_cast<const char*>(words);
}

PCRE2_SPTR Units(std::string_view text) {
  return reinterpret_cast<PCRE2_SPTR>(text.empty() ? "" : text.data());
}
}  // namespace

struct Regex::Compiled {
  std::string pattern;
  Owned<pcre2_code> code;
  Owned<pcre2_match_context> limits{pcre2_match_context_create(nullptr), pcre2_match_context_free};
};

class Regex::Search {
 public:
  Search(const Compiled& regex, std::string_view text) : regex(regex), text(text) {}

  std::optional<std::string_view> Next() {
    const int result = pcre2_match(regex.code.get(), Units(text), text.size(), start, options, match.get(),
                                   regex.limits.get());
    if (result == PCRE2_ERROR_NOMATCH) return std::nullopt;
    if (result < 0) throw Error("the search for \"{}\" was given up: {}", regex.pattern, Describe(result));

    const PCRE2_SIZE* ends = pcre2_get_ovector_pointer(match.get());
    start = ends[1];
    options = ends[0] == ends[1] ? PCRE2_NOTEMPTY_ATSTART : 0;
    return text.substr(ends[0], ends[1] - ends[0]);
  }

 private:
  const Compiled& regex;
  const std::string_view text;
  const Owned<pcre2_match_data> match{pcre2_match_data_create(1, nullptr), pcre2_match_data_free};
  size_t start = 0;
  uint32_t options = 0;
};

Regex::Regex(std::string_view pattern, Case letterCase) {
  const uint32_t options = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF | PCRE2_NEVER_BACKSLASH_C |
                           (letterCase == Case::Ignored ? PCRE2_CASELESS : 0) |
                           PCRE2_ALT_BSUX;  // "\u4e00" names a character
  int error = 0;
  PCRE2_SIZE place = 0;
  Owned<pcre2_code> code(pcre2_compile(Units(pattern), pattern.size(), options, &error, &place, nullptr),
                         pcre2_code_free);
  if (!code) throw Error("\"{}\" is no regular expression: {} at byte {}", pattern, Describe(error), place);

  compiled = std::make_shared<Compiled>(Compiled{std::string(pattern), std::move(code)});
  pcre2_set_match_limit(compiled->limits.get(), MatchLimit);
  pcre2_set_heap_limit(compiled->limits.get(), HeapLimitKb);
}

bool Regex::IsMatch(std::string_view text) const { return Search(*compiled, text).Next().has_value(); }

std::vector<std::string_view> Regex::Matches(std::string_view text) const {
  std::vector<std::string_view> matches;
  Search search(*compiled, text);
  while (const std::optional<std::string_view> match = search.Next()) matches.push_back(*match);
  return matches;
}
}  // namespace platform
