/*
 * Loads two word lists when it is built, and stars or colours what they match in a message. The
 * shield list becomes plain words grouped by their first character, and the regex list becomes one
 * compiled pattern per line. FilterContent then chains up to three passes, each of which gets the
 * text that the one before it returned. Filtering leaves the lists as they are; the only state it
 * changes is the flag in a pattern that says its failure has been logged.
 */
#include "engine/core/text/filter_words_data.h"

#include <unordered_set>
#include <utility>

#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/text_utils.h"
#include "loader/files/file_access_manager.h"

using namespace foundation;
using namespace platform;

namespace {
bool HasLists(RuntimePlatform runtime) {
  using enum RuntimePlatform;
  return runtime == MacEditor || runtime == WindowsEditor || runtime == WindowsPlayer || runtime == IPhone ||
         runtime == Android;
}

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

void LogPassedOver(const Error& error) {
  LoggerHelper::Error("The word filter passes over a pattern: {0}", error.what());
}

}  // namespace

FilterWordsData::FilterWordsData() {
  // Both file names and the folder have default initialisers in the class, so they are set before
  // this body runs and LoadData can use them.
  InitFilterDict(LoadData(shieldFile));
  InitFilterRegexList(LoadData(regexFile));
}

std::string FilterWordsData::LoadData(std::string_view fileName) const {
  // On any other platform both lists stay empty. The special pass still works there, because its
  // characters are a constant.
  if (!HasLists(EnginePropUtils::Instance().Platform)) return {};
  const SystemConfig& config = SystemConfig::Instance();
  if (config.ReleaseMode) {
    const std::string name = DATA_FILTER_WORDS + std::string(fileName);
    const bool exists = FileAccessManager::IsFileExist(name);
    LoggerHelper::Info("[{0}][LoadFilterWordsData] 文件:{1},{2}", releaseTitle, name,
                       exists ? "存在" : "找不到");
    return exists ? FileAccessManager::LoadText(name).value_or("") : "";
  }

  const std::string path = (config.ResPath + DATA_FILTER_WORDS).append(fileName);
  LoggerHelper::Info("[开发模式下][LoadFilterWordsData] 加载文件:{0},{1}", path, fileName);
  return FileUtils::LoadFile(path).value_or("");
}

void FilterWordsData::InitFilterDict(std::string_view content) {
  if (content.empty()) LoggerHelper::Error("InitFilterDict strContent is empty!!!!!");

  // For "ab,a,ac,b" the groups are a with "ab" and "ac", and b with no words.
  for (const std::string_view word : Split(content, ',')) {
    if (word.empty()) continue;
    const std::string_view first = FirstCharacter(word);
    // This relies on Add leaving a group that is already there untouched. If it replaced the
    // group, each word would wipe out the earlier ones with the same first character.
    wordsByFirstCharacter.Add(first, {});  // even a lone character fixes the turn of its group
    if (word != first) wordsByFirstCharacter.Find(first)->emplace_back(word);
  }
}

void FilterWordsData::InitFilterRegexList(std::string_view content) {
  std::vector<std::string_view> lines = Split(content, '\n');
  // Split has to give at least one piece even for empty content, since pop_back on an empty vector
  // is undefined.
  lines.pop_back();  // only a line that is ended counts

  for (const std::string_view line : lines) {
    // The try stands inside the loop, so a pattern that does not compile costs only itself and the
    // later lines are still read.
    try {
      // Each "+" turns into a lazy "*?", which also accepts no occurrence at all: "ab+c" becomes
      // "ab*?c" and so matches "ac" too.
      patterns.push_back({Regex(ReplaceAll(TrimEnd(line), "+", "*?"))});
    } catch (const Error& error) {
      LogPassedOver(error);
    }
  }
}

std::string FilterWordsData::FilterContent(std::string_view msg, FilterWordsType type,
                                           FilterWordsRangeType range) const {
  // True when all bits of the pass are already in the range. The default range is 2 | 4 = 6: 6 | 4
  // is still 6, so the regex pass runs, but 6 | 8 is 14, so the special pass does not.
  const auto has = [range](FilterWordsRangeType pass) { return (range | pass) == range; };
  std::string text(msg);
  // This pass has to come first. The colour tags of the other two contain "<" and ">", which are
  // special characters, and it would mark them inside the tags.
  if (has(FilterWordsRangeType::SpecialWords)) text = StopSpecialWords(text, type);
  if (has(FilterWordsRangeType::ShieldWords)) text = StopShieldWords(text, type);
  if (has(FilterWordsRangeType::RegexWords)) text = StopRegexWords(text, type);
  return text;
}

std::string FilterWordsData::StopSpecialWords(std::string_view msg, FilterWordsType type) const {
  const bool useStars = type == FilterWordsType::ReplacedWithStar;
  std::string text(msg);
  // Each character is ASCII, so a view of one byte is a whole character. None may stand in the
  // list twice, or its second turn would put tags around text that is already tagged. With stars,
  // "a!b?" becomes "a*b*".
  for (const char& character : SPECIAL_WORDS) {
    const std::string_view word(&character, 1);
    if (!Contains(text, word)) continue;
    const std::string held =
        AddTagsInFilterWord(word, FILTER_SPECIAL_WORD_START_TAG, FILTER_SPECIAL_WORD_END_TAG);
    text = ReplaceAll(text, word, useStars ? FILTER_STAR : held);
  }
  if (useStars) return text;

  text = ReplaceAll(text, FILTER_SPECIAL_WORD_START_TAG, FILTER_WITH_COLOR_START_TAG);
  return ReplaceAll(text, FILTER_SPECIAL_WORD_END_TAG, FILTER_WITH_COLOR_END_TAG);
}

std::string FilterWordsData::StopShieldWords(std::string_view msg, FilterWordsType type) const {
  std::string text(msg);
  for (const auto& [first, words] : wordsByFirstCharacter) {
    // A text without the first character can hold no word of the group, so one search spares the
    // whole group.
    if (!Contains(text, first)) continue;
    for (const std::string& word : words) {
      // The order of the list decides between overlapping words. If "ab" stands before "abc", the
      // message "abc" becomes "*c", and "abc" is no longer found.
      if (Contains(text, word)) text = Treat(text, word, type);
    }
  }
  return text;
}

std::string FilterWordsData::StopRegexWords(std::string_view msg, FilterWordsType type) const {
  std::string text(msg);
  std::unordered_set<std::string> marked;
  for (const Pattern& pattern : patterns) {
    for (const std::string& match : FindAll(pattern, text)) {
      // Lazy patterns can match nothing: "a+" is stored as "a*?", whose matches are all empty, and
      // there would be no text to replace.
      if (match.empty()) continue;
      // Colouring leaves the match in the text and treats all its occurrences at once. For "ab ab"
      // the first match marks both places, and without the set the second would wrap both again.
      // The set outlives a single pattern, so a later pattern with the same match adds no tags
      // either. A star removes the match, so there the set is not needed.
      if (type == FilterWordsType::ReplacedWithStar || marked.insert(match).second)
        text = Treat(text, match, type);
    }
  }
  return text;
}

// Gives copies, because the text changes while the matches are treated.
std::vector<std::string> FilterWordsData::FindAll(const Pattern& pattern, std::string_view text) try {
  const std::vector<std::string_view> matches = pattern.regex.Matches(text);
  return {matches.begin(), matches.end()};
} catch (const Error& error) {
  // The exchange returns the old flag and sets it in one step. The empty result then lets the
  // caller go on to the next pattern with its text unchanged.
  if (!std::exchange(pattern.wasReported, true)) LogPassedOver(error);
  return {};
}

std::string FilterWordsData::Treat(std::string_view msg, std::string_view word, FilterWordsType type) const {
  return type == FilterWordsType::ReplacedWithStar ? ReplaceAll(msg, word, FILTER_STAR)
                                                   : FilterContentWithRedColor(msg, word);
}

std::string FilterWordsData::FilterContentWithRedColor(std::string_view msg, std::string_view word) const {
  return ReplaceAll(msg, word,
                    AddTagsInFilterWord(word, FILTER_WITH_COLOR_START_TAG, FILTER_WITH_COLOR_END_TAG));
}

std::string FilterWordsData::AddTagsInFilterWord(std::string_view word, std::string_view start,
                                                 std::string_view end) {
  return std::string(start).append(word).append(end);
}
