#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/data/ordered_map.h"
#include "platform/data/regex.h"

enum class FilterWordsType : int32_t { ReplacedWithStar, ChangedWithRedColor };

// A pass of the filter, or a set of them.
enum class FilterWordsRangeType : int32_t { ShieldWords = 2, RegexWords = 4, SpecialWords = 8 };

constexpr FilterWordsRangeType operator|(FilterWordsRangeType a, FilterWordsRangeType b) {
  return static_cast<FilterWordsRangeType>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}

// Cleans what players type: each find becomes one star, or is marked in colour. `Instance()` reads the two
// lists, once. Every replacement works on what the earlier ones left. Main thread only.
class FilterWordsData : public foundation::Names<FilterWordsData> {
 public:
  FilterWordsData();

  // Runs the passes of the range, in the order in which they stand below.
  std::string FilterContent(std::string_view msg, FilterWordsType type = FilterWordsType::ReplacedWithStar,
                            FilterWordsRangeType range = FilterWordsRangeType::ShieldWords |
                                                         FilterWordsRangeType::RegexWords) const;

  std::string StopSpecialWords(std::string_view msg, FilterWordsType type) const;
  // Letter case counts. A word of one character is never found.
  std::string StopShieldWords(std::string_view msg, FilterWordsType type) const;
  // A pattern whose search takes too long is passed over for this message, and logged the first time.
  std::string StopRegexWords(std::string_view msg, FilterWordsType type) const;

  // Marks every occurrence.
  std::string FilterContentWithRedColor(std::string_view msg, std::string_view word) const;
  static std::string AddTagsInFilterWord(std::string_view word, std::string_view start, std::string_view end);

  static constexpr std::string_view FILTER_STAR = "*";
  static constexpr std::string_view SPECIAL_WORDS = R"(~!@#$%^&*()_+-=[]{};'\:"|,./<>?)";

  const std::string DATA_FILTER_WORDS = Text(11347);  // the folder of both lists
  const std::string FILTER_WITH_COLOR_START_TAG = "<" + Text(11349) + ">";
  const std::string FILTER_WITH_COLOR_END_TAG = "<" + Text(11350) + ">";
  // These stand for the colour tags during the special pass, which would find the tags' own characters.
  const std::string FILTER_SPECIAL_WORD_START_TAG = Text(11348);
  const std::string FILTER_SPECIAL_WORD_END_TAG = Text(11351);

 private:
  struct Pattern {
    platform::Regex regex;
    mutable bool wasReported = false;
  };

  std::string LoadData(std::string_view fileName) const;
  void InitFilterDict(std::string_view content);
  void InitFilterRegexList(std::string_view content);
  static std::vector<std::string> FindAll(const Pattern& pattern, std::string_view text);
  std::string Treat(std::string_view msg, std::string_view word, FilterWordsType type) const;

  const std::string shieldFile = Text(11352);
  const std::string regexFile = Text(11353);
  const std::string releaseTitle = Text(11279);  // of log lines

  platform::OrderedMap<std::string, std::vector<std::string>> wordsByFirstCharacter;
  std::vector<Pattern> patterns;
};
