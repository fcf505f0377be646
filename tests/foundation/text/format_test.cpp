#include "foundation/text/format.h"

#include <map>

#include "foundation/text/packing.h"
#include "platform/data/value.h"
#include "support/world_test.h"

namespace foundation {
namespace {
TEST(Format, FillsPlaceholders) {
  const platform::Value scriptNumber = 2.5, nothing;
  const struct {
    std::string_view format;
    FormatArgument argument;
    std::string_view text;
  } cases[] = {
      {"{{{0}}} {0}}}", "a", "{a} a}"},
      {"{0}", true, "True"},
      {"{0}", 'c', "c"},
      {"{0}", uint8_t{200}, "200"},
      {"{0}", 0.1f, "0.1"},
      {"[{0}]", nothing, "[]"},
      {"[{0,4}] [{0,-4}] [{0,1}]", "汉字", "[  汉字] [汉字  ] [汉字]"},
      {"{0:X2} {0:x2}", 10, "0A 0a"},
      {"{0:X2}", 4095, "FFF"},
      {"{0:X2}", int16_t{-1}, "FFFF"},
      {"{0,6:0.00}", 1.005f, "  1.01"},
      {"{0:0.00}", 2.675, "2.68"},
      {"{0:0.00}", 9.999, "10.00"},
      {"{0:0.00}", -0.004, "0.00"},
      {"{0:0.00}", 0.005, "0.01"},
      {"{0:0.00}", 1e-7, "0.00"},
      {"{0:0}", scriptNumber, "3"},
      {"{0:0}", -0.5, "-1"},
      {"{0:0}", 1e8f, "100000000"},
      {"{0:000} {0:0.0#}", 7, "007 7.0"},
      {"{0:0}", UINT64_MAX, "18446744073709551615"},
      {"{0:#}%", 0.4, "%"},
      {"{0:#.##}", 0.05, ".05"},
      {"{0:#.##}", 10.001, "10"},
      {"{0:0.00}", "text", "text"},
  };
  for (const auto& [format, argument, text] : cases) EXPECT_EQ(FormatList(format, {&argument, 1}), text);
}

TEST(Format, RaisesForAllElse) {
  for (const char* bad :
       {"{", "}", "{0", "{}", "{a}", "{-1}", "{0,}", "{0:}", "{0:N2}", "{0:0.0.0}", "{0}}"}) {
    EXPECT_THAT([&] { Format(bad, 1); }, test::Raises("is no format")) << bad;
  }
  EXPECT_THAT([] { Format("{0} {1}", 1); }, test::Raises("lacks its argument 1"));
  EXPECT_THAT([] { Format("{0:X2}", 1.5); }, test::Raises("no integer"));
}

TEST(Format, TellsItsHighestPlaceholder) {
  EXPECT_EQ(HighestPlaceholder("{{3}}"), -1);
  EXPECT_EQ(HighestPlaceholder("{11:0.0} {2}"), 11);
}

TEST(Packing, JoinsPlainForms) {
  EXPECT_EQ(CommonUtils::PackList(std::vector<int>()), "");
  EXPECT_EQ(CommonUtils::PackList(std::vector<std::string>{"", ""}, ';'), ";");
  EXPECT_EQ(CommonUtils::PackArray(std::string_view("\x01\x14\xFF")), "1,20,255");
  EXPECT_EQ(CommonUtils::PackMap(std::map<int, float>{{1, 2}, {3, 4.5f}}), "1:2,3:4.5");
}
}  // namespace
}  // namespace foundation
