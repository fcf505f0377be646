#include "foundation/text/value_parsers.h"

#include "foundation/text/dictionary_extensions.h"
#include "foundation/text/small_utilities.h"
#include "platform/types/conversion.h"
#include "support/game_test.h"

namespace CommonUtils {
namespace {
using namespace platform;
using test::Lines, test::Raises;
using testing::ElementsAre, testing::IsEmpty, testing::Pair;

using ValueParsers = test::GameTest;

enum class Mood : uint8_t { Calm, Angry };

// By both roads: the type as the compiler knows it, and as it is known at run time.
template <class T> void ExpectValue(std::string_view text, const T& expected) {
  EXPECT_EQ(GetValue<T>(text), expected) << text;
  EXPECT_EQ(FromValue<T>(GetValue(text, Conversion<T>::shape)), expected) << text;
}

template <class T> void ExpectRefusal(std::string_view text) {
  EXPECT_THROW(GetValue<T>(text), Error) << text;
  EXPECT_THROW(GetValue(text, Conversion<T>::shape), Error) << text;
}

TEST_F(ValueParsers, GetValueConverts) {
  ExpectValue<std::string>(" as it is ", " as it is ");
  ExpectValue("2.5", 2);
  ExpectValue("3.5", 4);
  ExpectValue<uint8_t>("-0.5", 0);
  ExpectValue<int16_t>(" +1,000 ", 1000);
  ExpectValue<int64_t>("9007199254740993", 9007199254740993);
  ExpectValue<uint64_t>("18446744073709551615", UINT64_MAX);
  ExpectValue<int64_t>("1e18", 1'000'000'000'000'000'000);
  ExpectValue("0.1", 0.1f);
  ExpectValue("0.1", 0.1);
  ExpectValue("1", true);
  ExpectValue(" fALSe ", false);
  ExpectValue("1", Mood::Angry);
  ExpectValue("1.0,2.0,3.0", Vector3{1, 2, 3});
  ExpectValue("1,2,3", Vector3{});
  ExpectValue("255,0,51,255", Color{1, 0, 0.2f, 1});
  ExpectValue("5, 6", std::vector<std::string>{"5", "6"});
  ExpectValue("1.0:2,3:4.5", OrderedMap<int32_t, float>{{1, 2}, {3, 4.5f}});

  EXPECT_EQ(GetValue<int32_t>(foundation::NullableText()), 0);
  EXPECT_TRUE(GetValue("1", Conversion<Bytes>::shape).IsNone());
}

TEST_F(ValueParsers, GetValueRaises) {
  ExpectRefusal<int32_t>("");
  ExpectRefusal<uint8_t>("300");
  ExpectRefusal<uint8_t>("255.5");
  ExpectRefusal<int64_t>("-9223372036854775809");
  ExpectRefusal<float>("x");
  ExpectRefusal<bool>("yes");
  ExpectRefusal<bool>(" 1");
  ExpectRefusal<std::vector<int32_t>>("1, ,2");
  ExpectRefusal<OrderedMap<int32_t, int32_t>>("1:1,01:2");
}

TEST_F(ValueParsers, ListsTrimAndMapsDoNot) {
  EXPECT_THAT(ParseList(" a ;; ;b;", ';'), ElementsAre("a", "", "b"));
  EXPECT_THAT(ParseList(""), IsEmpty());
  EXPECT_THAT(ParseMap("a= 1;; b=", {'=', ';'}), ElementsAre(Pair("a", " 1"), Pair(" b", "")));
}

TEST_F(ValueParsers, MapsLeaveBadEntriesOut) {
  EXPECT_THAT(ParseMap("a:1,,b,a:2,c:d:e"), ElementsAre(Pair("a", "1")));
  EXPECT_THAT(TakeLog(), Lines("KeyValuePair are not match: b, index 2 of a:1,,b,a:2,c:d:e.",
                               "Key a already exist, index 3 of", "not match: c:d:e, index 4"));

  constexpr std::string_view Text = "1:2,x:3,4:2.5";
  EXPECT_THAT(ParseMapIntInt(Text), ElementsAre(Pair(1, 2)));
  EXPECT_THAT(ParseMapIntFloat(Text), ElementsAre(Pair(1, 2), Pair(4, 2.5f)));
  EXPECT_THAT(ParseMapIntString(Text), ElementsAre(Pair(1, "2"), Pair(4, "2.5")));
  EXPECT_THAT(ParseMapStringInt(Text), ElementsAre(Pair("1", 2), Pair("x", 3)));
  EXPECT_THAT(ParseMapStringFloat("a:b,c:1"), ElementsAre(Pair("c", 1)));
  EXPECT_THAT((ParseMapAny<uint8_t, int32_t>("1:2.5,01:3,256:4")), ElementsAre(Pair(1, 2)));
  const auto failure = [](std::string entry) { return testing::EndsWith("Parse failure: " + entry); };
  EXPECT_THAT(TakeLog(), ElementsAre(failure("x, 3"), failure("4, 2.5"), failure("x, 3"), failure("x"),
                                     failure("2.5"), failure("b"), failure("01, 3"), failure("256, 4")));
}

TEST_F(ValueParsers, ManyBadEntriesOfOneTextWriteFewLines) {
  EXPECT_THAT(ParseMap("1,2,3,4,5,6,7,8,9,10,11,12,a:1"), ElementsAre(Pair("a", "1")));
  const std::vector<std::string> log = TakeLog();
  EXPECT_THAT(log, testing::SizeIs(11));
  EXPECT_THAT(log.back(), testing::HasSubstr("2 more entries are left out of 1,2,3"));
}

TEST_F(ValueParsers, VectorsAndColoursKeepWhatTheyShould) {
  Vector3 vector{9, 9, 9};
  EXPECT_TRUE(ParseVector3("1,2,3.5", vector));
  EXPECT_FALSE(ParseVector3(" 1,2,35 ", vector));
  EXPECT_FALSE(ParseVector3("1.0,x,3.0", vector));
  EXPECT_EQ(vector, Vector3(1, 0, 0));

  Quaternion rotation;
  EXPECT_FALSE(ParseQuaternion("1.0,2.0,3.0", rotation));
  EXPECT_EQ(rotation.w, 0);
  EXPECT_TRUE(ParseQuaternion("1,2,3,4.5", rotation));
  EXPECT_EQ(rotation.w, 4.5f);

  Color color;
  EXPECT_FALSE(ParseColor("1,1,1,10", color));
  EXPECT_FALSE(ParseColor("255,255,255,x", color));
  EXPECT_EQ(color, Color::Clear);
  EXPECT_THAT(TakeLog(), Lines("Parse Vector3 error: 1.0,x,3.0", "Parse Color error: 255,255,255,x"));
}

TEST_F(ValueParsers, FillsADictionaryFromTwoLists) {
  OrderedMap<int32_t, std::string> map;
  const std::vector<int32_t> keys{1, 2}, twice{3, 1};
  const std::vector<std::string> values{"a", "b"}, one{"a"};
  EXPECT_FALSE(DictionaryExtensions::Add(map, &keys, nullptr));
  EXPECT_FALSE(DictionaryExtensions::Add(map, &keys, &one));
  EXPECT_THAT(TakeLog(), Lines("is nullkeys 1,2 values \n", "keys.Length != values.Length"));
  EXPECT_TRUE(DictionaryExtensions::Add(map, &keys, &values));
  EXPECT_THAT([&] { DictionaryExtensions::Add(map, &twice, &values); }, Raises("the key 1 is there twice"));
  EXPECT_THAT(map, ElementsAre(Pair(1, "a"), Pair(2, "b"), Pair(3, "a")));
}

TEST_F(ValueParsers, BitsAndCircles) {
  EXPECT_EQ(BitSet(1, 40), 0x100'0000'0001u);
  EXPECT_EQ(BitReset(UINT64_MAX, 31), 0xFFFF'FFFF'7FFF'FFFFu);
  EXPECT_EQ(BitTest(UINT64_MAX, 63), 1);
  EXPECT_EQ(BitTest(UINT64_MAX, 64) + BitTest(UINT64_MAX, -1), 0);
  EXPECT_EQ(CircleXYByAngle(1.5707964f, {1, 0, 1}, {4, 4, 1}), Vector3(1, 4, 6));
}
}  // namespace
}  // namespace CommonUtils
