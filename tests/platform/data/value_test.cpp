#include "platform/data/value.h"

#include "platform/data/json.h"
#include "platform/data/lua_table.h"
#include "support/world_test.h"

namespace platform {
namespace {
template <class T> std::string Converted(const Value& value) {
  const std::optional<T> number = value.To<T>();
  return number ? fmt::format("{}", *number) : "refused";
}

TEST(Values, ConvertNumbersCheckedWithHalvesToEven) {
  const std::pair<std::string, const char*> cases[] = {
      {Converted<int32_t>(2.5), "2"},
      {Converted<int32_t>(-3.5f), "-4"},
      {Converted<int8_t>(127.5), "refused"},
      {Converted<uint8_t>(-0.5), "0"},
      {Converted<uint8_t>(-1), "refused"},
      {Converted<int64_t>(UINT64_MAX), "refused"},
      {Converted<int64_t>(0x1p63), "refused"},
      {Converted<int64_t>(-0x1p63), "-9223372036854775808"},
      {Converted<uint64_t>(INT64_MAX), "9223372036854775807"},
      {Converted<int32_t>(NAN), "refused"},
      {Converted<float>(1e300), "refused"},
      {Converted<float>(double{INFINITY}), "inf"},
      {Converted<int32_t>(true), "refused"},
      {Converted<int32_t>("1"), "refused"},
      {Converted<bool>(1), "refused"},
  };
  for (size_t row = 0; row < std::size(cases); ++row)
    EXPECT_EQ(cases[row].first, cases[row].second) << "row " << row;
}

TEST(Values, KeepWidthSignAndPrecision) {
  const Value ones[] = {int8_t{1},  uint8_t{1},  int16_t{1}, uint16_t{1}, 1,   1u,
                        int64_t{1}, uint64_t{1}, 1.0f,       1.0,         true};
  for (const Value& one : ones) EXPECT_EQ(std::ranges::count(ones, one), 1) << one.Describe();
}

TEST(Values, ComeFromJsonInOrderAndExactly) {
  EXPECT_EQ(
      ParseJson(R"({"z": 9007199254740993, "a": [18446744073709551615, 1.5, null, "\u00e9"], "z": -1})"),
      Value(Map{{"z", int64_t{-1}}, {"a", List{UINT64_MAX, 1.5, nullptr, "é"}}}));
}

struct LuaTables : test::WorldTest {
  // "7=" for an integer key, "'7'=" for a string key.
  std::string Keys() const {
    std::string text;
    for (const std::string& key : table.Keys()) text += table.IsKeyString(key) ? "'" + key + "'=" : key + "=";
    return text;
  }

  LuaTable table;
};

TEST_F(LuaTables, KeepOrderAndKindOfTheirKeys) {
  table.Add("name", "Ann");
  table.Add(-7, 1);
  table.Add(UINT64_MAX, 2);
  table.Add(2.5f, 3);
  table.Add(3.5f, 4);
  table.Set("-7", 5);
  table.Set("9", 6);
  EXPECT_EQ(Keys(), "'name'=-7=18446744073709551615=2=4='9'=");
  EXPECT_TRUE(std::ranges::equal(table.Values(), List{"Ann", 5, 2, 3, 4, 6}));

  EXPECT_TRUE(table.Remove("-7"));
  EXPECT_FALSE(table.Remove("-7"));
  table.Add("-7", 7);
  EXPECT_EQ(Keys(), "'name'=18446744073709551615=2=4='9'='-7'=");
}

TEST_F(LuaTables, RefuseAKeyTwiceAndStayAsTheyWere) {
  table.Add("7", "text");
  EXPECT_THROW(table.Add(7, "number"), Error);
  EXPECT_THROW(table.Add(3e9f, "too large"), Error);
  EXPECT_THROW(table["8"], Error);
  EXPECT_EQ(Keys(), "'7'=");
  EXPECT_EQ(table["7"], "text");
}

TEST_F(LuaTables, ShareNestedTablesAndKeepTheirTextsWhenCleared) {
  const auto inner = std::make_shared<LuaTable>();
  table.Add("inner", inner);
  table.Add(1, nullptr);
  inner->Add("x", 1);
  std::shared_ptr<LuaTable> found;
  ASSERT_TRUE(table.TryGetLuaTable("inner", found));
  EXPECT_EQ(found->Count(), 1);
  EXPECT_FALSE(table.IsLuaTable("1") || table.IsLuaTable("missing"));
  EXPECT_TRUE(table.ContainsValue(inner));
  EXPECT_FALSE(inner->ContainsValue(1.0));

  EXPECT_EQ(table.ToString(), "return {}");
  table.SetLuaString("return {1}");
  table.Clear();
  table.Set("1", 0);
  EXPECT_EQ(Keys(), "'1'=");
  EXPECT_EQ(table.GetLuaString(), "return {1}");
}
}  // namespace
}  // namespace platform
