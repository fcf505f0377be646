/*
 * Runs the struct module of scripts in a bare Lua state and compares what the expressions give, as
 * text, with tables of cases. Formats and bytes reach Lua through the globals format and text, so
 * zero bytes need no escapes in a script. Good input is unpacked, packed again and measured; input
 * that does not fit must raise an error with known words. The last test mutates a format and its
 * bytes, where either a value or an error of struct.unpack will do.
 */
#include <fmt/core.h>

#include "platform/script/bare_state_test.h"
#include "platform/script/modules.h"
#include "support/hex.h"
#include "support/mutator.h"

namespace platform {
namespace {
struct StructModule : test::BareStateTest {
  StructModule() { OpenModule("struct", OpenStructModule); }
};

// The bytes are the one source of truth of a case: unpacking them gives the values, and packing
// those values gives the bytes back, with padding as zeros. In "!4 b h b l" the h moves from
// offset 1 to 2 and the l from 5 to 8, which makes 16 bytes. The integers beyond 2^53, such as
// -9007199254740993, would lose their last digit if they passed through a double.
TEST_F(StructModule, PacksUnpacksAndMeasuresEveryLetter) {
  const struct {
    std::string_view format, values, bytes;
  } cases[] = {
      {"", "", ""},
      {"bB", "-1 255", "FF FF"},
      {"h >H <H >=H", "-2 65281 258 258", "FE FF FF 01 02 01 02 01"},
      {">iI", "-2 4294967294", "FF FF FF FE FF FF FF FE"},
      {">i3 <I3 i1", "-65536 8388609 127", "FF 00 00 01 00 80 7F"},
      {">l", "-9007199254740993", "FF DF FF FF FF FF FF FF"},
      {"L", "18446744073709551614", "FE FF FF FF FF FF FF FF"},
      {">T", "258", "00 00 00 00 00 00 01 02"},
      {"f >f d", "1.5 1.5 -2.5", "00 00 C0 3F 3F C0 00 00 C0 04 00 00 00 00 00 00"},
      {"c x c3", "a bcd", "61 00 62 63 64"},
      {"!4 b h b l", "1 2 3 4", "01 00 02 00 03 00 00 00 04 00 00 00 00 00 00 00"},
      {"! b c2 d", "1 ab 2", "01 61 62 00 00 00 00 00 00 00 00 00 00 00 00 40"},
  };
  for (const auto& [format, values, bytes] : cases) {
    SCOPED_TRACE(format);
    SetGlobal("format", format);
    SetGlobal("text", test::FromHex(bytes));
    const size_t size = test::FromHex(bytes).size();
    // unpack returns the values and then the one-based position after the last byte it read. An
    // empty format gives just "1", hence no blank before it.
    EXPECT_EQ(Evaluate("struct.unpack(format, text)"),
              fmt::format("{}{}{}", values, size ? " " : "", size + 1));
    EXPECT_EQ(Evaluate("hex(struct.pack(format, struct.unpack(format, text)))"), bytes);
    EXPECT_EQ(Evaluate("struct.size(format)"), std::to_string(size));
  }
}

// In packing, 's' adds a zero byte, 'c0' writes the whole string and 'c2' cuts "def" to "de". In
// unpacking, 'c0' uses up the number before it as its length, so that 2 is missing among the
// results. Alignment counts from the start of the text, not from the given position: '!2 H' at
// position 2 skips one byte and reads at position 3.
TEST_F(StructModule, HandlesTextsPositionsAndValuesThatDoNotFit) {
  ExpectValues({
      {"hex(struct.pack('s s B c0 c2', 'a', '', 2, 'bc', 'def'))", "61 00 00 02 62 63 64 65"},
      {"struct.unpack('s B c0 B', bytes'61 00 02 62 63 07')", "a bc 7 7"},
      {"struct.unpack('B', 'abc', 3)", "99 4"},
      {"struct.unpack('!2 H', bytes'09 09 01 00', 2)", "1 5"},
      {"hex(struct.pack('BbBB', 257, -1.9, 0/0, 1e300))", "01 FF 00 00"},
      {"hex(struct.pack('>L', '9007199254740993'))", "00 20 00 00 00 00 00 01"},
      {"struct.unpack('fd', ('\\255'):rep(12))", "nan nan 13"},
  });
}

// Positions in the messages count from 1, and one past the end is still valid, hence "from 1 to 4"
// for three bytes. In 'bi' the b takes the first byte, so the four of i are needed at position 2,
// where 2 are left.
TEST_F(StructModule, RaisesOneClearLine) {
  ExpectErrors({
      {"struct.size('q')", "struct.size: unknown letter 'q' in the format"},
      {"struct.size('\\n')", "struct.size: unknown letter '\\n' in the format"},
      {"struct.size('i9')", "struct.size: an integer has 1 to 8 bytes, not 9"},
      {"struct.size('I0')", "struct.size: an integer has 1 to 8 bytes, not 0"},
      {"struct.size('!3')", "struct.size: alignment 3 is no power of two"},
      {"struct.size('c99999999999')", "struct.size: a size in the format is too large"},
      {"struct.size('bs')", "struct.size: 's' and 'c0' have no fixed size"},
      {"struct.pack('ii', 1)", "struct.pack: expected an integer, got no value"},
      {"struct.pack('d', {})", "struct.pack: expected a number, got table"},
      {"struct.pack('c4000000000', 'ab')", "struct.pack: 'c4000000000' got a string of 2 bytes"},
      {"struct.pack('s', 'a\\0b')", "struct.pack: 's' got a string with a zero byte"},
      {"struct.unpack('bi', 'abc')", "struct.unpack: 4 bytes needed at position 2, 2 left"},
      {"struct.unpack('s', 'abc')", "struct.unpack: no zero byte ends the string at position 1"},
      {"struct.unpack('Bc0', '\\3ab')", "struct.unpack: expected a length from 0 to 2, got 3"},
      {"struct.unpack('bc0', '\\255ab')", "struct.unpack: expected a length from 0 to 2, got -1"},
      {"struct.unpack('c0', 'abc', 1)", "struct.unpack: 'c0' needs a length before it"},
      {"struct.unpack('b', 'abc', 0)", "struct.unpack: expected a position from 1 to 4, got 0"},
      {"struct.unpack('b', 'abc', 2^64)",
       "struct.unpack: expected a position from 1 to 4, got 1.8446744073709552e+19"},
      {"struct.unpack(('b'):rep(1e5), ('a'):rep(1e5))", "struct.unpack: too many values"},
  });
}

TEST_F(StructModule, SurvivesMutatedBytesAndFormats) {
  // Unmutated, the two fit each other: after the big-endian mark the length 00 00 00 04 takes
  // "abcd", and the double ends the 24 bytes, so the next position is 25.
  const std::string format = "!4 B c0 >i3 s I c0 d";
  const std::string text =
      test::FromHex("02 61 62 00 00 00 05 00 00 00 00 04 61 62 63 64 40 00 00 00 00 00 00 00");
  test::Mutator mutator(1);
  for (int round = 0; round < test::MutationRounds(); ++round) {
    // Even rounds damage the format and odd ones the text, so one of the two is sound in each
    // round.
    SetGlobal("format", round % 2 ? format : mutator.Mutate(format));
    SetGlobal("text", round % 2 ? mutator.Mutate(text) : text);
    // select(-1, ...) picks the last result, the next position. A value beyond #text + 1 would
    // mean that unpack had read past the end.
    ASSERT_THAT(Evaluate("select(-1, struct.unpack(format, text)) <= #text + 1"),
                testing::AnyOf("true", testing::StartsWith("case:1: struct.unpack: ")));
  }
}
}  // namespace
}  // namespace platform
