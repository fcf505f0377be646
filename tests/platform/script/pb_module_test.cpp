/*
 * Tests a Lua module that reads and writes the protobuf wire format without a schema. pb.read
 * returns a list of fields, each with number, wire kind and raw value; pb.as turns a raw value
 * into a wanted kind, and pb.write encodes such a list again. Exact bytes, clear errors and
 * altered input are checked.
 */
#include <fmt/core.h>

#include "platform/script/bare_state_test.h"
#include "platform/script/modules.h"
#include "support/hex.h"
#include "support/mutator.h"

namespace platform {
namespace {
struct PbModule : test::BareStateTest {
  PbModule() { OpenModule("pb", OpenPbModule); }
};

TEST_F(PbModule, WritesAndReadsEveryKind) {
  // The first byte is the field number times 8 plus the wire type, so field 1 gives 08, 09, 0A or
  // 0D. A negative int takes ten bytes, as it is written with all 64 bits, while sint folds -2
  // into 3.
  const struct {
    std::string_view kind, value, bytes;
  } cases[] = {
      {"int", "-2", "08 FE FF FF FF FF FF FF FF FF 01"},
      {"int", "'9007199254740993'", "08 81 80 80 80 80 80 80 10"},
      {"uint", "'18446744073709551615'", "08 FF FF FF FF FF FF FF FF FF 01"},
      {"sint", "-2", "08 03"},
      {"bool", "true", "08 01"},
      {"bool", "false", "08 00"},
      {"fixed32", "4294967294", "0D FE FF FF FF"},
      {"fixed64", "'9223372036854775809'", "09 01 00 00 00 00 00 00 80"},
      {"float", "-1.5", "0D 00 00 C0 BF"},
      {"double", "0.1", "09 9A 99 99 99 99 99 B9 3F"},
      {"bytes", "'a\\0b'", "0A 03 61 00 62"},
  };
  for (const auto& [kind, value, bytes] : cases) {
    SCOPED_TRACE(kind);
    SetGlobal("kind", kind);
    SetGlobal("text", test::FromHex(bytes));
    EXPECT_EQ(Evaluate(fmt::format("hex(pb.write({{ {{1, kind, {}}} }}))", value)), bytes);
    // Reading alone can't tell int from sint or bool, so the raw value is compared only after
    // pb.as.
    EXPECT_EQ(Evaluate("pb.as(kind, pb.read(text)[1][3])"), Evaluate(value));
    EXPECT_EQ(Evaluate("hex(pb.write(pb.read(text)))"), bytes);
  }
}

// In the second case 96 01 is 22 + 128 = 150, and the bytes from 0B to 0C are a group with another
// inside, which is left out. In the third, 0 is written as false although Lua itself treats 0 as
// true.
TEST_F(PbModule, KeepsTheOrderOfFieldsAndSkipsGroups) {
  ExpectValues({
      {"pb.read(''), #pb.write({})", "{} 0"},
      {"pb.read(bytes'10 96 01 0B 08 01 13 14 0C 0A 01 61 15 07 00 00 00 19 08 00 00 00 00 00 00 00')",
       "{{2 varint 150} {1 bytes a} {2 fixed32 7} {3 fixed64 8}}"},
      {"hex(pb.write({{2^29 - 1, 'bool', 0}, {1, 'int', 2.9}}))", "F8 FF FF FF 0F 00 08 02"},
  });
}

// The first input announces far more bytes than follow. The second opens 100000 nested groups, as
// byte 11 starts a group of field 1, and must hit a limit instead of exhausting the stack.
TEST_F(PbModule, RaisesOneClearLine) {
  ExpectErrors({
      {"pb.read(bytes'0A FF FF FF FF 0F')", "pb.read: the bytes end inside a field"},
      {"pb.read(('\\11'):rep(1e5))", "pb.read: messages nested too deeply"},
      {"pb.read(nil)", "pb.read: expected a string, got nil"},
      {"pb.write('a')", "pb.write: expected a list of fields, got 'a'"},
      {"pb.write({1, 'int', 1})", "pb.write: expected a field {number, kind, value}, got 1"},
      {"pb.write({{0, 'int', 1}})", "pb.write: expected a field number from 1 to 536870911, got 0"},
      {"pb.write({{1.5, 'int', 1}})", "pb.write: expected a field number from 1 to 536870911, got 1.5"},
      {"pb.write({{1, 'text', 'a'}})", "pb.write: expected a kind of field, got 'text'"},
      {"pb.write({{1, 'int'}})", "pb.write: expected an integer, got nil"},
      {"pb.as('bytes', 5)", "pb.as: expected a string, got 5"},
      {"pb.as('float', '\\n')", "pb.as: expected an integer, got string"},
  });
}

TEST_F(PbModule, ReadsMutatedBytesToWhatCanBeWrittenAgainOrRefusesThem) {
  const std::string text =
      test::FromHex("08 96 01 13 08 01 14 1A 02 68 69 25 01 02 03 04 29 01 02 03 04 05 06 07 F8");
  test::Mutator mutator(1);
  for (int round = 0; round < test::MutationRounds(); ++round) {
    SetGlobal("text", mutator.Mutate(text));
    const std::string fields = Evaluate("pb.read(text)");
    // Altered bytes may be read or refused, but an error has to come from pb.read itself.
    ASSERT_THAT(fields, testing::AnyOf(testing::StartsWith("{"), testing::StartsWith("case:1: pb.read: ")));
    // Fields are compared, not bytes, because skipped groups are not written back. If the text was
    // refused, the inner read raises the same message again, so the comparison holds in that case
    // too.
    ASSERT_EQ(Evaluate("pb.read(pb.write(pb.read(text)))"), fields);
  }
}
}  // namespace
}  // namespace platform
