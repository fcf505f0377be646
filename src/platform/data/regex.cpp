/*
 * Searches UTF-8 text with PCRE2 under a work limit that spans the whole text. The constructor
 * compiles the pattern, and each query builds a `Search` with match data of its own, so the shared
 * compiled form is only read. `Next` matches from `start` and then moves it on, while PCRE2 calls
 * `CountStep` along the way. Matching runs on a repaired copy, and the same offsets then cut the
 * results from the caller's text.
 */
#include "platform/data/regex.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>
#include <simdjson.h>

#include <algorithm>
#include <bit>
#include <optional>
#include <string>
#include <utility>

#include "platform/core/error.h"

namespace platform {
namespace {
// For a whole search: the library's own limit begins anew at each place of the text.
constexpr size_t BaseSteps = 1'000'000;
constexpr size_t StepsPerByte = 256;
constexpr size_t BytesPerStep = 8;  // of a repeat, which the library runs through in one go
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

// An ASCII byte has no leading one bits and still counts as 1; 0xE4 has three and starts three
// bytes.
size_t SizeOfCharacter(char first) { return std::max(std::countl_one(static_cast<uint8_t>(first)), 1); }

// A text of the same length, so that places in it are places in the given one.
std::string WithoutBrokenBytes(std::string_view text) {
  constexpr char Substitute = 0x1A;
  std::string sound(text);
  if (simdjson::validate_utf8(sound)) return sound;
  for (size_t place = 0; place < sound.size();) {
    const size_t size = SizeOfCharacter(sound[place]);
    if (simdjson::validate_utf8(text.substr(place, size))) {
      place += size;
    } else {
      // Only one byte is given up, and the next is tried as a start: E4 B8 41 becomes 1A 1A 41.
      sound[place++] = Substitute;
    }
  }
  return sound;
}
}  // namespace

struct Regex::Compiled {
  std::string pattern;
  Owned<pcre2_code> code;
};

class Regex::Search {
 public:
  Search(const Compiled& regex, std::string_view text)
      : regex(regex), text(text), sound(WithoutBrokenBytes(text)) {
    pcre2_set_heap_limit(limits.get(), HeapLimitKb);
    pcre2_set_callout(limits.get(), CountStep, this);
  }

  std::optional<std::string_view> Next() {
    if (start > sound.size()) return std::nullopt;
    // Skipping the check needs valid UTF-8 and a `start` between characters. The repaired copy and
    // whole-character steps provide both.
    const int result = pcre2_match(regex.code.get(), Units(sound), sound.size(), start, PCRE2_NO_UTF_CHECK,
                                   match.get(), limits.get());
    if (result == PCRE2_ERROR_NOMATCH) return std::nullopt;
    if (result < 0) throw Error("the search for \"{}\" was given up: {}", regex.pattern, Describe(result));

    const PCRE2_SIZE* ends = pcre2_get_ovector_pointer(match.get());
    start = ends[1];
    // A match that ends where its attempt began would be found again forever. At the end of the
    // text, `sound[start]` is the terminating zero, so `start` passes the size and the next call
    // stops.
    if (start == pcre2_get_startchar(match.get())) start += SizeOfCharacter(sound[start]);
    return text.substr(ends[0], ends[1] - ends[0]);
  }

 private:
  static int CountStep(pcre2_callout_block* step, void* search) {
    Search& self = *static_cast<Search*>(search);
    const size_t before = std::exchange(self.place, step->current_position);
    // A repeat that ran 80 bytes ahead costs 1 + 10 steps; going back costs 1, as `max` keeps the
    // difference from wrapping.
    self.steps += 1 + (std::max(self.place, before) - before) / BytesPerStep;
    // A text of 1,000 bytes may take 1,256,000 steps. The error code ends `pcre2_match`, and
    // `Next` raises it.
    return self.steps > BaseSteps + StepsPerByte * self.text.size() ? PCRE2_ERROR_MATCHLIMIT : 0;
  }

  const Compiled& regex;
  const std::string_view text;
  const std::string sound;
  // One pair of offsets holds the whole match. With groups in the pattern PCRE2 then returns 0,
  // which is no failure.
  const Owned<pcre2_match_data> match{pcre2_match_data_create(1, nullptr), pcre2_match_data_free};
  const Owned<pcre2_match_context> limits{pcre2_match_context_create(nullptr), pcre2_match_context_free};
  size_t start = 0;
  size_t steps = 0;
  size_t place = 0;  // of the last step
};

Regex::Regex(std::string_view pattern, Case letterCase) {
  // Without automatic callouts `CountStep` would not run. "\C" is refused because it could end a
  // match inside a character.
  const uint32_t options = PCRE2_UTF | PCRE2_UCP | PCRE2_AUTO_CALLOUT | PCRE2_NEVER_BACKSLASH_C |
                           (letterCase == Case::Ignored ? PCRE2_CASELESS : 0) |
                           PCRE2_ALT_BSUX;  // "\u4e00" names a character
  int error = 0;
  PCRE2_SIZE place = 0;
  Owned<pcre2_code> code(pcre2_compile(Units(pattern), pattern.size(), options, &error, &place, nullptr),
                         pcre2_code_free);
  if (!code) throw Error("\"{}\" is no regular expression: {} at byte {}", pattern, Describe(error), place);

  compiled = std::make_shared<Compiled>(Compiled{std::string(pattern), std::move(code)});
}

bool Regex::IsMatch(std::string_view text) const { return Search(*compiled, text).Next().has_value(); }

std::vector<std::string_view> Regex::Matches(std::string_view text) const {
  std::vector<std::string_view> matches;
  Search search(*compiled, text);
  while (const std::optional<std::string_view> match = search.Next()) matches.push_back(*match);
  return matches;
}
}  // namespace platform
