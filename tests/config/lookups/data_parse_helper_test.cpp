/*
 * Pins down how the text of a table cell becomes lists and maps: where it is split, which text is
 * refused with an exception, and which bad entry is only logged and left out. Shown flattens each
 * result to one string, so that order, blanks and empty items are visible in the expected text.
 * Check runs pairs of input and expected text through one parser. The later tests hand over
 * containers that are split already, and read the log straight after the call that fills it.
 */
#include "config/lookups/data_parse_helper.h"

#include <fmt/ranges.h>

#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "support/allocations.h"
#include "support/game_test.h"

namespace test {
namespace {
using foundation::NullableText;
using testing::ElementsAre, testing::IsEmpty;
using Parsers = data_parse_helper;

class CellParsers : public GameTest {};

std::string Shown(const auto& list) { return fmt::format("[{}]", fmt::join(list, "|")); }

// A value that is a list goes through the overload above, which gives [1=[2|3]|4=[5]]. fmt does
// not count a string as a range here, so text values are printed bare.
template <class Key, class T> std::string Shown(const platform::OrderedMap<Key, T>& map) {
  std::vector<std::string> entries;
  for (const auto& [key, value] : map) {
    if constexpr (fmt::is_range<T, char>::value) {
      entries.push_back(fmt::format("{}={}", key, Shown(value)));
    } else {
      entries.push_back(fmt::format("{}={}", key, value));
    }
  }
  return Shown(entries);
}

// Cannot be mistaken for a result, because whatever Shown returns starts with a bracket.
constexpr std::string_view Refused = "refused";

struct CellCase {
  const char* text;
  std::string_view result;
};

// Any parser also takes an absent cell.
template <class Result> void Check(Result parse(const NullableText&), std::initializer_list<CellCase> cases) {
  for (const auto& [text, result] : cases) {
    SCOPED_TRACE(text);
    if (result == Refused) {
      EXPECT_THROW(parse(text), platform::Error);
    } else {
      EXPECT_EQ(Shown(parse(text)), result);
    }
  }
  EXPECT_THAT(Shown(parse(nullptr)), "[]");
  // The empty result for an absent cell must not touch the heap.
  EXPECT_EQ(CountAllocations([&] { parse(nullptr); }), 0u);
}

TEST_F(CellParsers, EveryItemOfAListCounts) {
  // Nothing is trimmed or dropped: the first text has five items, the last one empty because of
  // the comma at the end.
  Check(Parsers::ParseListString, {{"a, b ,,c,", "[a| b ||c|]"}, {"a:1;b", "[a:1;b]"}});
  // Shown prints a single empty item and no item at all alike, as [], so the difference between
  // empty and absent text is checked on the list itself.
  EXPECT_THAT(Parsers::ParseListString(""), ElementsAre(""));
  EXPECT_THAT(Parsers::ParseListString(nullptr), IsEmpty());

  // Blanks around a number and a leading plus are accepted, but one bad item refuses the whole
  // list. Empty text is one empty item and so is refused too. The limits are those of int32_t:
  // 2147483648 is one too many.
  Check(Parsers::ParseListInt, {{"4,5,6", "[4|5|6]"},
                                {" +4 ,\t-2147483648", "[4|-2147483648]"},
                                {"", Refused},
                                {"1,,2", Refused},
                                {"1,", Refused},
                                {"1.0", Refused},
                                {"1x", Refused},
                                {"2147483648", Refused}});
  // A comma always separates here, so 1,000 is read as the two items 1 and 000. As the single
  // value of a map entry, the same text is refused further down.
  Check(Parsers::ParseListFloat,
        {{"1.5, -2 ,+3e2,.25", "[1.5|-2|300|0.25]"}, {"1,000", "[1|0]"}, {"", Refused}, {"1,nan", Refused}});
}

TEST_F(CellParsers, MapsKeepTheOrderOfTheirText) {
  // Keys keep their blanks, so "b" and " b " are two keys. Empty entries between semicolons
  // vanish, while a lone colon is an entry with an empty key and an empty value.
  Check(Parsers::ParseMap, {{"b: 1,2; b :x;;:;", "[b= 1,2| b =x|=]"}, {"", "[]"}});
  Check(Parsers::ParseMapList, {{"b:x, y,;a:z", "[b=[x| y|]|a=[z]]"}, {"", "[]"}});

  // Keys must also differ as numbers: 1 and 01 are two texts but the same key, which raises. The
  // same key text given twice is only logged, as the next test shows.
  Check(Parsers::ParseDictionaryIntInt, {{"2:20;; 1 : -10 ;", "[2=20|1=-10]"},
                                         {"", "[]"},
                                         {"1:10;01:11", Refused},
                                         {"a:1", Refused},
                                         {"1:", Refused},
                                         {"1:2.5", Refused}});
  Check(Parsers::ParseDictionaryIntUInt64, {{"1: 18446744073709551615 ", "[1=18446744073709551615]"},
                                            {"1:18446744073709551616", Refused},
                                            {"1:-1", Refused}});
  Check(Parsers::ParseDictionaryIntFloat, {{"1:0.5;2:1e3", "[1=0.5|2=1000]"}, {"1:1,000", Refused}});
  Check(Parsers::ParseDictionaryIntString, {{"2: a;1:b,c", "[2= a|1=b,c]"}, {"a:b", Refused}});
  Check(Parsers::ParseDictionaryIntListInt,
        {{"1:2,3;4:5", "[1=[2|3]|4=[5]]"}, {"1:2,", Refused}, {"1:", Refused}});
  Check(Parsers::ParseDictionaryIntListFloat, {{"1:0.5,3;4:5", "[1=[0.5|3]|4=[5]]"}, {"1.5:2", Refused}});
  Check(Parsers::ParseDictionaryIntListString, {{"1:a, b;2:c", "[1=[a| b]|2=[c]]"}, {"1:a;+1:b", Refused}});
}

TEST_F(CellParsers, ABadEntryIsLoggedAndLeftOut) {
  // The index in a log line starts at 0 and counts the empty entry as well: 1:11 is at 2, {2} at 3
  // and 3:4:5 at 4. Of the two entries with key 1, the first one stays.
  const std::string text = "1:10;;1:11;{2};3:4:5;6:7";
  const auto expectPlainLines = [&] {
    EXPECT_THAT(TakeLog(), Lines(" Key 1 already exist index 2 of " + text,
                                 " KeyValuePair are not match: {2} index 3 of " + text,
                                 " KeyValuePair are not match: 3:4:5 index 4 of " + text));
  };
  // The parsers of lists punctuate their lines differently, with a comma before the index and a
  // full stop at the end.
  const auto expectListLines = [&] {
    EXPECT_THAT(TakeLog(), Lines(" Key 1 already exist, index 2 of " + text + ".",
                                 " KeyValuePair are not match: {2}, index 3 of " + text + ".",
                                 " KeyValuePair are not match: 3:4:5, index 4 of " + text + "."));
  };

  EXPECT_EQ(Shown(Parsers::ParseMap(text)), "[1=10|6=7]");
  expectPlainLines();
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntInt(text)), "[1=10|6=7]");
  expectPlainLines();
  EXPECT_EQ(Shown(Parsers::ParseMapList(text)), "[1=[10]|6=[7]]");
  expectListLines();
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntListInt(text)), "[1=[10]|6=[7]]");
  expectListLines();
}

TEST_F(CellParsers, DoNotQuoteALongTextForEachBadEntry) {
  // Two bad entries come before a value of 10,000 bytes. In UTF-8 the byte 0x80 only continues a
  // character, so the long part has no place where a character starts. Each line must stay below
  // 5,000 bytes and therefore cannot quote the whole text.
  const std::string text = "x;y;1:22" + std::string(10'000, '\x80');
  EXPECT_EQ(Parsers::ParseMap(text).Count(), 1u);
  EXPECT_THAT(TakeLog(), testing::AllOf(Lines("x index 0 of x;y;1:22", "y index 1"),
                                        testing::Each(testing::SizeIs(testing::Lt(5'000u)))));
}

TEST_F(CellParsers, TakeItemsThatAreSplitAlready) {
  // Takes any container of items, here a vector of strings and the result of Split. The blank
  // before -8 stays in the text but does not disturb the numbers.
  const auto check = [](const auto& items) {
    EXPECT_THAT(Parsers::ParseListString(items), ElementsAre("7", " -8"));
    EXPECT_THAT(Parsers::ParseListInt(items), ElementsAre(7, -8));
    EXPECT_THAT(Parsers::ParseListFloat(items), ElementsAre(7, -8));
  };
  check(std::vector<std::string>{"7", " -8"});
  check(foundation::Split("7| -8", '|'));

  // An item that is split already is not split again at its comma, so the number parser meets 1,5
  // as a whole and raises.
  const std::string withComma[] = {"1,5"};
  EXPECT_THAT(Parsers::ParseListString(withComma), ElementsAre("1,5"));
  EXPECT_THAT([&] { Parsers::ParseListFloat(withComma); }, Raises("\"1,5\" is no number"));
}

TEST_F(CellParsers, TakeMapsThatAreSplitAlready) {
  // Only keys and values are converted in this step. The order stays that of the text, 2 before 1.
  const auto plain = Parsers::ParseMap("2:20;1:10");
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntInt(plain)), "[2=20|1=10]");
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntUInt64(plain)), "[2=20|1=10]");
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntFloat(plain)), "[2=20|1=10]");
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntString(plain)), "[2=20|1=10]");

  // The item 04 becomes the number 4 but stays 04 as text.
  const auto ofLists = Parsers::ParseMapList("2:3,04;1:5");
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntListInt(ofLists)), "[2=[3|4]|1=[5]]");
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntListFloat(ofLists)), "[2=[3|4]|1=[5]]");
  EXPECT_EQ(Shown(Parsers::ParseDictionaryIntListString(ofLists)), "[2=[3|04]|1=[5]]");
}
}  // namespace
}  // namespace test
