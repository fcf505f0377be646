/*
 * Pins the byte order of single numbers, which depends on the type: int16_t, uint32_t and int64_t
 * are written high byte first, uint64_t and the floating types low byte first. Reading an int64_t
 * goes low byte first.
 */
#include "net/codec/bit_converter_extend.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace {
using test::FromHex, test::Raises, test::ToHex;

std::string Written(auto number) {
  const auto bytes = BitConverterExtend::GetBytes(number);
  return ToHex({bytes.data(), bytes.size()});
}

TEST(WireNumbers, HaveTheOrderOfTheServers) {
  EXPECT_EQ(Written(true), "01");
  EXPECT_EQ(Written(int16_t{-2}), "FF FE");
  EXPECT_EQ(Written(uint32_t{1}), "00 00 00 01");
  EXPECT_EQ(Written(int64_t{1}), "00 00 00 00 00 00 00 01");
  EXPECT_EQ(Written(uint64_t{1}), "01 00 00 00 00 00 00 00");
  EXPECT_EQ(Written(1.0f), "00 00 80 3F");
  EXPECT_EQ(Written(1.0), "00 00 00 00 00 00 F0 3F");

  const std::string bytes = FromHex("FF FE 00 00 00 00 00 00 80 3F");
  EXPECT_EQ(BitConverterExtend::To<int16_t>(bytes, 0), -2);
  EXPECT_EQ(BitConverterExtend::To<uint16_t>(bytes, 0), 65534);
  // The same four bytes, 00 00 80 3F, are read high byte first as an integer and low byte first as
  // a float.
  EXPECT_EQ(BitConverterExtend::To<int32_t>(bytes, 6), 0x803F);
  EXPECT_EQ(BitConverterExtend::To<float>(bytes, 6), 1.0f);
  EXPECT_EQ(BitConverterExtend::To<int64_t>(FromHex("00 00 00 00 00 00 00 01"), 0), int64_t{1} << 56);
}

using WireNumberFaults = test::GameTest;

TEST_F(WireNumberFaults, AreReadsBeyondTheEnd) {
  const std::string bytes(4, 0);
  EXPECT_EQ(BitConverterExtend::To<int32_t>(bytes, 0), 0);
  // Start 1 leaves three bytes where four are needed. SIZE_MAX plus 4 wraps round to 3, so a
  // bounds check that adds them would let it pass.
  for (const size_t start : {size_t{1}, size_t{4}, SIZE_MAX}) {
    EXPECT_THAT([&] { BitConverterExtend::To<int32_t>(bytes, start); }, Raises("startIndex"));
  }
}
}  // namespace
