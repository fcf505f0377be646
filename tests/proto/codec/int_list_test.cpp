/*
 * Checks EncodeInts and DecodeInts, which keep a list as repeated varints of field 1, negative
 * numbers in ten bytes.
 */
#include "proto/codec/int_list.h"

#include <gmock/gmock.h>

#include "platform/data/wire.h"
#include "support/hex.h"

namespace {
using namespace proto;
using test::FromHex;

TEST(IntListTest, EachNumberIsAFieldOfItsOwn) {
  const std::pair<std::vector<int32_t>, std::string> cases[] = {
      {{}, ""},
      {{5, 0, 300}, "08 05 08 00 08 AC 02"},
      {{-1}, "08 FF FF FF FF FF FF FF FF FF 01"},
  };
  for (const auto& [numbers, hex] : cases) {
    EXPECT_EQ(test::ToHex(EncodeInts(numbers)), hex);
    EXPECT_EQ(DecodeInts(FromHex(hex)), numbers);
  }
}

TEST(IntListTest, PassesOverOtherFields) {
  // The 08 09 lies inside field 3, so the 9 is no element; the decoder must skip that field by its
  // length.
  EXPECT_THAT(DecodeInts(FromHex("08 01 10 07 1A 02 08 09 08 02")), testing::ElementsAre(1, 2));
}

TEST(IntListTest, RefusesAPackedOrDamagedList) {
  for (const char* hex : {"0A 02 01 02", "08 01 08 AC", "08 01 00 00"}) {
    EXPECT_THROW(DecodeInts(FromHex(hex)), platform::wire::Error) << hex;
  }
}
}  // namespace
