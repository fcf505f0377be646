#include "foundation/text/number_text.h"

#include <limits>

#include "support/world_test.h"

namespace foundation {
namespace {
TEST(NumberText, WritesSevenDigitsOfAFloat) {
  const std::pair<float, std::string_view> cases[] = {
      {0, "0"},
      {-0.0f, "0"},
      {-1.5f, "-1.5"},
      {100, "100"},
      {0.1f, "0.1"},
      {1.0f / 3, "0.3333333"},
      {0.0001f, "0.0001"},
      {0.00001f, "1E-05"},
      {9999999, "9999999"},
      {1234566.5f, "1234567"},
      {0.99999997f, "0.9999999"},
      {16777216, "1.677722E+07"},
      {99999999.f, "1E+08"},
      {-std::numeric_limits<float>::infinity(), "-Infinity"},
      {std::numeric_limits<float>::quiet_NaN(), "NaN"},
  };
  for (const auto& [number, text] : cases) EXPECT_EQ(NumberText(number), text);
}

TEST(NumberText, WritesFifteenDigitsOfADouble) {
  const std::pair<double, std::string_view> cases[] = {
      {0.1 + 0.2, "0.3"},
      {0.1f, "0.100000001490116"},
      {123456789012345, "123456789012345"},
      {1e15, "1E+15"},
      {-1.5e-300, "-1.5E-300"},
      {999999999999999.9, "1E+15"},
      {0.00009999999999999999, "0.0001"},
  };
  for (const auto& [number, text] : cases) EXPECT_EQ(NumberText(number), text);
}

TEST(NumberText, ReadsRealTexts) {
  const std::pair<std::string_view, double> good[] = {
      {" +1.5\t", 1.5}, {"-.5", -0.5}, {"5.", 5},     {"1,234,5.25", 12345.25},
      {"1E-05", 1e-5},  {"2e+2", 200}, {"1e-999", 0}, {"1e-99999999999", 0},
  };
  for (const auto& [text, number] : good) EXPECT_EQ(TryParseNumber<double>(text), number) << text;

  for (const char* bad : {"", " ", "+", ".", "+-1", "- 1", "1 2", ",1", "1,", "1,,2", "1.2,3", "1e", "0x10",
                          "inf", "-nan", "1e999", "1.5f"}) {
    EXPECT_FALSE(TryParseNumber<double>(bad)) << bad;
  }
  EXPECT_FALSE(TryParseNumber<float>("1e39"));
}

TEST(NumberText, ReadsIntegerTextsThatFit) {
  EXPECT_EQ(ParseNumber<int32_t>(" +007 "), 7);
  EXPECT_EQ(ParseNumber<uint8_t>("-0"), 0);
  EXPECT_EQ(ParseNumber<int64_t>("-9223372036854775808"), INT64_MIN);
  EXPECT_EQ(ParseNumber<uint64_t>("18446744073709551615"), UINT64_MAX);
  for (const char* bad : {"", "1.0", "1,000", "1e2", "-1", "256"}) EXPECT_FALSE(TryParseNumber<uint8_t>(bad));
  EXPECT_THAT([] { ParseNumber<int32_t>("2147483648"); }, test::Raises("\"2147483648\" is no integer"));
}
}  // namespace
}  // namespace foundation
