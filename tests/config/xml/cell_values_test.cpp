/*
 * Decodes cell texts into one type after another and compares both the value and the messages
 * logged on the way. A bad element in a list or map is logged and left out, while a cell refused
 * as a whole gives an empty optional. An empty cell is read as 0, so it yields the text "0", the
 * number 0 or a list with a single 0.
 */
#include "config/xml/cell_values.h"

#include "config/xml/decoder_test.h"

namespace test {
namespace {
using config::TextLists;
using platform::OrderedMap;
using std::nullopt;
using testing::_, testing::ElementsAreArray, testing::HasSubstr;

class CellValues : public DecoderTest {
 protected:
  template <class T> struct Case {
    std::string_view cell;
    std::optional<T> expected;
    // Empty by default, so a case that names no messages also demands that none were logged.
    std::vector<testing::Matcher<std::string>> log = {};
  };

  template <class T> void Check(std::initializer_list<Case<T>> cases) {
    for (const auto& [cell, expected, log] : cases) {
      EXPECT_EQ(XMLDataDecoder::GetValue<T>(cell), expected) << cell;
      EXPECT_THAT(TakeHeard(), ElementsAreArray(log)) << cell;
    }
  }

  // A refusal logs two messages: one that contains the cell, then the format error with the type's
  // name.
  template <class T> void CheckRefused(std::string_view typeName, const Texts& cells) {
    for (const std::string& cell : cells) {
      Check<T>(
          {{cell, nullopt, {HasSubstr(cell), fmt::format("[Format error] Type:{}  => {}", typeName, cell)}}});
    }
  }
};

TEST_F(CellValues, Texts) {
  // The marks [@ and @] become < and > independently of each other, so "[@]" holds only the first
  // and gives "<]".
  Check<std::string>({{"", "0"}, {" a@b ", " a@b "}, {"[@b@]1[@/b@]", "<b>1</b>"}, {"[@]", "<]"}});
}

TEST_F(CellValues, Numbers) {
  // Halves go to the even neighbour, so 2.5 gives 2 and 3.5 gives 4. The range is checked after
  // rounding: 2147483647.4 still fits, while 2147483647.5 rounds up and is refused.
  Check<int32_t>({{"", 0},
                  {" +12 ", 12},
                  {"2.5", 2},
                  {"3.5", 4},
                  {"-2.5", -2},
                  {"1e3", 1000},
                  {"1,234", 1234},
                  {"2147483647.4", INT32_MAX},
                  {"-2147483648", INT32_MIN}});
  CheckRefused<int32_t>("System.Int32", {"abc", "1 2", "NaN", "2147483647.5", "-2147483649"});
  Check<float>({{"", 0}, {"1,000.25", 1000.25f}, {"-1e-2", -0.01f}});
  CheckRefused<float>("System.Single", {"1.5f", "1e39"});
  Check<double>({{"1e39", 1e39}});

  Check<uint8_t>({{"254.6", 255}, {"-0.4", 0}});
  CheckRefused<uint8_t>("System.Byte", {"256", "-1"});
  CheckRefused<int8_t>("System.SByte", {"128"});
  CheckRefused<int16_t>("System.Int16", {"32768"});
  CheckRefused<uint16_t>("System.UInt16", {"65536"});
  CheckRefused<uint32_t>("System.UInt32", {"4294967296"});
  // This is 2^53 + 1, which a double cannot hold, so the digits must not pass through one.
  Check<int64_t>({{"9007199254740993", 9'007'199'254'740'993}});
  CheckRefused<int64_t>("System.Int64", {"1e19"});
  Check<uint64_t>({{"1e19", 10'000'000'000'000'000'000u}});
}

TEST_F(CellValues, BoolsEnumerationsAndOthers) {
  Check<bool>({{"", false}, {"1", true}, {" tRUE ", true}, {"False", false}});
  // Blanks are accepted around the words but not around the digit: " tRUE " passes and " 1" does
  // not.
  CheckRefused<bool>("System.Boolean", {"yes", "2", " 1"});

  enum class Small : uint8_t { Two = 2 };
  // The number only has to fit the underlying type: 9 passes without a name, 256 does not.
  Check<Small>({{"2.5", Small::Two}, {"9", Small{9}}});
  CheckRefused<Small>("System.Byte", {"256"});

  Check<std::array<std::string, 2>>({{"a,b", nullopt}});
}

TEST_F(CellValues, Lists) {
  using List = std::vector<int32_t>;
  // Nothing between two commas is skipped, but a blank there is read as 0.
  Check<List>({{"1, 2,,3", List{1, 2, 3}},
               {"1, ,3", List{1, 0, 3}},
               {"", List{0}},
               {"1,x,3", List{1, 3}, {_, "[Format error] Type:System.Int32  => x"}}});
  Check<Texts>({{" [@a, ,b, ", Texts{"<a", "0", "b"}}});
}

TEST_F(CellValues, Maps) {
  using Map = OrderedMap<int32_t, int32_t>;
  // A repeated key text is logged and the first value stays; index 2 counts the empty piece too. A
  // pair is dropped if either side fails. 01 differs from 1 as text but decodes to the same key,
  // and that refuses the whole map.
  Check<Map>({{"3:4,,1:", Map{{3, 4}, {1, 0}}},
              {"", Map{{0, 0}}},
              {"0", Map{{0, 0}}},
              {"1:2:3", Map(), {"Error: KeyValuePair are not match: 1:2:3 index 0 of 1:2:3"}},
              {"1:2,,1:3", Map{{1, 2}}, {"Error: Key 1 already exist index 2 of 1:2,,1:3"}},
              {"x:1,2:y,3:4", Map{{3, 4}}, {_, HasSubstr("=> x"), _, HasSubstr("=> y")}},
              {"1:2,01:3", nullopt, {_, "[Format error] Type:Map[System.Int32,System.Int32]  => 1:2,01:3"}}});
}

TEST_F(CellValues, MapsOfTextLists) {
  // Semicolons part the entries and commas the texts. Marks are replaced in keys but not in
  // values, where "[@" stays and empty texts are kept. The empty key in the last case is read as 0
  // and clashes with the 0 after it.
  Check<TextLists>({{"a:1,2;b:", TextLists{{"a", {"1", "2"}}, {"b", {""}}}},
                    {"[@:[@,, x;:y", TextLists{{"<", {"[@", "", " x"}}, {"0", {"y"}}}},
                    {"", TextLists(), {"Error: KeyValuePair are not match: 0, index 0 of 0."}},
                    {"a:1;a:2", TextLists{{"a", {"1"}}}, {"Error: Key a already exist, index 1 of a:1;a:2."}},
                    {":1;0:2", nullopt, {_, HasSubstr("=> :1;0:2")}}});
}
}  // namespace
}  // namespace test
