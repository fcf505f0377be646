/*
 * Checks 64-bit integers in Lua, whose numbers are doubles and hold every integer only up to 2^53.
 * The first tests use the C++ functions on a state where the int64 library was not opened; the
 * rest open it and go through scripts that share a few extreme values. Together they fix when a
 * value is a plain number, when it is a userdata, and whether it counts as signed or unsigned.
 */
#include "platform/script/int64.h"

#include "platform/script/bare_state_test.h"

namespace platform {
namespace {
using BareInt64 = test::BareStateTest;

// The values are made from text because big, which is 2^53 + 1, and the limits next to it would be
// rounded as number literals.
struct Int64 : test::BareStateTest {
  Int64() {
    OpenInt64(lua);
    EXPECT_FALSE(luaL_dostring(lua, R"(
      new = int64.new
      big, min, max = new("9007199254740993"), new("-9223372036854775808"), new("9223372036854775807")
      top = new("18446744073709551615"))"));
  }
};

// The fraction goes first, then the value is taken modulo 2^64. Above 2^64 neighbouring doubles
// are 4096 apart, so 2^64 + 4096 is the first one that leaves something over.
TEST(CutAndWrap, CutsTowardZeroAndWraps) {
  const std::pair<double, uint64_t> cases[] = {
      {2.9, 2},
      {-2.9, -2},
      {0x1p63, 1ull << 63},
      {-0x1p63, 1ull << 63},
      {0x1p64, 0},
      {0x1p64 + 4096, 4096},
      {-0x1p64 - 4096, -4096},
      {1e300, 0},
      {INFINITY, 0},
      {-INFINITY, 0},
      {NAN, 0},
  };
  for (const auto& [number, bits] : cases) EXPECT_EQ(CutAndWrap(number), bits) << number;
}

// Plus and minus 2^53 are still pushed as numbers; one step further out they become userdata.
TEST_F(BareInt64, IsANumberWhileExact) {
  constexpr int64_t Edge = int64_t{1} << 53;
  for (const int64_t value : {Edge, -Edge, Edge + 1, -Edge - 1, INT64_MIN, INT64_MAX}) {
    PushInteger(lua, value);
    EXPECT_EQ(lua_type(lua, -1), value == Edge || value == -Edge ? LUA_TNUMBER : LUA_TUSERDATA) << value;
    EXPECT_EQ(ToIntegerBits(lua, -1), static_cast<uint64_t>(value));
  }
  // The flag tells unsigned from signed: the maximum of uint64 carries it, while the value below,
  // INT64_MAX, does not. Six values from the loop and this one make seven, so reading leaves the
  // stack as it was.
  PushInteger(lua, UINT64_MAX);
  EXPECT_THAT(ToInt64Value(lua, -1), testing::Optional(testing::FieldsAre(UINT64_MAX, true)));
  EXPECT_THAT(ToInt64Value(lua, -2), testing::Optional(testing::FieldsAre(INT64_MAX, false)));
  EXPECT_EQ(lua_gettop(lua), 7);
}

// Userdata from elsewhere, a LuaJIT integer and a text with a fraction must all be refused without
// touching the stack.
TEST_F(BareInt64, RefusesOtherValues) {
  ASSERT_FALSE(luaL_dostring(lua, "return io.stdout, newproxy(), newproxy(true), 1LL, {}, true, nil, '1.5'"));
  lua_pushlightuserdata(lua, nullptr);
  const int count = lua_gettop(lua);
  for (int index = -count; index < 0; ++index) {
    EXPECT_FALSE(ToInt64Value(lua, index)) << index;
    EXPECT_FALSE(ToIntegerBits(lua, index)) << index;
  }
  EXPECT_EQ(lua_gettop(lua), count);
}

TEST_F(Int64, IsMadeAndPrinted) {
  ExpectValues({
      {"min, max, top", "-9223372036854775808 9223372036854775807 18446744073709551615"},
      {"new(-2.9), new(2^53), new(2^63), new(big)",
       "-2 9007199254740992 9223372036854775808 9007199254740993"},
      {"'id ' .. big, new(1) .. 2, new(1) .. new(-2)", "id 9007199254740993 12 1-2"},
  });
}

// Division rounds down and the remainder takes the sign of the divisor: -7 / 2 is -4 with
// remainder 1. Results wrap at 64 bits, so top + 1 is 0. A result small enough for a number
// becomes one, which is why (big + 1) - big equals a plain 1.
TEST_F(Int64, Calculates) {
  ExpectValues({
      {"big + 2, -1 - big, big * '2', -big",
       "9007199254740995 -9007199254740994 18014398509481986 -9007199254740993"},
      {"(big + 1) - big == 1, big % 10 == 3", "true true"},
      {"new(7) / 2, new(-7) / 2, new(-8) / 2, new(-7) % 2, new(7) % -2", "3 -4 -4 1 -1"},
      {"top / 10, top % 10, top + min", "1844674407370955161 5 9223372036854775807"},
      {"max + 1, -min, min / -1, min % -1", "9223372036854775808 9223372036854775808 9223372036854775808 0"},
      {"top + 1, top * top, min * min, min - 1", "0 1 0 9223372036854775807"},
  });
}

// top and new(-1) have the same 64 bits but differ in sign, so they are not equal. new(5) == 5 is
// false because Lua never asks a metamethod when the types differ.
TEST_F(Int64, Compares) {
  ExpectValues({
      {"big == new('9007199254740993'), big == big + 1, top == new(-1), big == io.stdout",
       "true false false false"},
      {"min < max, max < top, new(-1) < top, big < big, big <= big, top <= max",
       "true true true false true false"},
      {"new(5) == 5, new(5) == new('5'), new(5) < new(big)", "false true true"},
  });
}

// The last message is Lua's own: comparing a userdata with a number doesn't get as far as the
// library.
TEST_F(Int64, RaisesOnWhatHasNoAnswer) {
  ExpectErrors({
      {"new('')", "int64: expected an integer of 64 bits, got ''"},
      {"new('12x')", "int64: expected an integer of 64 bits, got '12x'"},
      {"new('18446744073709551616')", "int64: expected an integer of 64 bits, got '18446744073709551616'"},
      {"new('-9223372036854775809')", "int64: expected an integer of 64 bits, got '-9223372036854775809'"},
      {"big + io.stdout", "int64: expected an integer of 64 bits, got userdata"},
      {"big * 0.5", "int64: cannot calculate with 0.5"},
      {"big / 0", "int64: division by zero"},
      {"big % 0", "int64: division by zero"},
      {"big .. nil", "int64: cannot concatenate nil"},
      {"big < 1", "attempt to compare userdata with number"},
  });
}
}  // namespace
}  // namespace platform
