#include "platform/data/wire.h"

#include <gmock/gmock.h>

#include <numeric>

#include "support/allocations.h"
#include "support/hex.h"
#include "support/mutator.h"

namespace platform::wire {
namespace {
using test::FromHex;

constexpr std::string_view Sample =
    "08 96 01 10 FE FF FF FF FF FF FF FF FF 01 18 FF FF FF FF FF FF FF FF FF 01 25 04 03 02 01 "
    "29 08 07 06 05 04 03 02 01 35 00 00 C0 3F 39 00 00 00 00 00 00 04 C0 FA FF FF FF 0F 04 0A 02 68 69";

template <class Read> auto ReadField(std::string_view hex, Read read) {
  const std::string bytes = FromHex(hex);
  Reader in(bytes);
  in.Next();
  return std::invoke(read, in);
}

void SkipAll(std::string_view bytes) {
  Reader in(bytes);
  while (in.Next()) in.Skip();
}

void WriteNested(int depth, Writer& out) {
  if (depth) out.Message(1, [&] { WriteNested(depth - 1, out); });
}

void ReadNested(Reader& in) {
  while (in.Next()) {
    if (in.GetType() == Type::Bytes) {
      in.Message([&] { ReadNested(in); });
    } else {
      in.Skip();
    }
  }
}

TEST(Wire, WritesKnownBytes) {
  Writer out;
  out.Varint(1, 150);
  out.Int32(2, -2);
  out.ZigZag(3, INT64_MIN);
  out.Fixed32(4, 0x01020304);
  out.Fixed64(5, 0x0102030405060708);
  out.Float(6, 1.5f);
  out.Double(7, -2.5);
  out.Message(MaxFieldNumber, [&] { out.Bytes(1, "hi"); });
  EXPECT_EQ(test::ToHex(out.GetBytes()), Sample);
}

TEST(Wire, PutsLengthsOfEveryWidthBeforeNestedMessages) {
  // The lengths pass 127 and 16383 one after the other, and the buffer grows at ever another place.
  for (const size_t first : {0, 16'250}) {
    for (size_t size = first; size < first + 300; ++size) {
      std::string text(size, ' ');
      std::iota(text.begin(), text.end(), 1);
      Writer nested;
      nested.Message(1, [&] {
        nested.Message(2, [&] {
          for (const char& letter : text) nested.Raw({&letter, 1});
        });
      });
      nested.Varint(3, 7);

      Writer inner, flat;
      inner.Bytes(2, text);
      flat.Bytes(1, inner.GetBytes());
      flat.Varint(3, 7);
      ASSERT_TRUE(nested.GetBytes() == flat.GetBytes()) << size;
    }
  }
}

TEST(Wire, ClearKeepsTheMemoryAndNothingElse) {
  Writer out;
  const std::string text(1000, 'x');
  out.Bytes(1, text);
  out.Clear();
  EXPECT_EQ(test::CountAllocations([&] { out.Bytes(2, text); }), 0u);
  EXPECT_EQ(out.GetBytes(), FromHex("12 E8 07") + text);
}

TEST(Wire, ReadsKnownBytes) {
  EXPECT_EQ(ReadField("08 FF FF FF FF FF FF FF FF FF 01", &Reader::Varint), UINT64_MAX);
  EXPECT_EQ(ReadField("08 03", &Reader::ZigZag), -2);
  EXPECT_EQ(ReadField("0D 04 03 02 01", &Reader::Fixed32), 0x01020304u);
  EXPECT_EQ(ReadField("09 08 07 06 05 04 03 02 01", &Reader::Fixed64), 0x0102030405060708u);
  EXPECT_EQ(ReadField("09 00 00 00 00 00 00 04 C0", &Reader::Double), -2.5);
  EXPECT_EQ(ReadField("0A 02 68 69 08", [](Reader& in) { return std::string(in.Bytes()); }), "hi");
}

TEST(Wire, TakesEveryFormOfAnInt32) {
  const std::pair<const char*, int32_t> cases[] = {
      {"08 B9 60", 12345},
      {"08 81 00", 1},
      {"08 80 80 80 80 08", INT32_MIN},
      {"08 FE FF FF FF FF FF FF FF FF 01", -2},
      {"0D D6 FF FF FF", -42},
      {"09 D6 FF FF FF FF FF FF FF", -42},
  };
  for (const auto& [field, value] : cases) EXPECT_EQ(ReadField(field, &Reader::Int32), value) << field;
}

TEST(Wire, RefusesWhatIsNoInt32) {
  const char* const cases[] = {
      "08 80 80 80 80 10",                 // 33 bits
      "08 81 80 80 80 80 00",              // six bytes
      "08 FF FF FF FF F7 FF FF FF FF 01",  // too low
      "09 00 00 00 80 00 00 00 00",        // too high
      "0A 01 05",                          // a text
  };
  for (const char* field : cases) EXPECT_THROW(ReadField(field, &Reader::Int32), Error) << field;
}

TEST(Wire, TakesAFloatOfEitherWidthIfItFits) {
  EXPECT_EQ(ReadField("0D 00 00 C0 3F", &Reader::Float), 1.5f);
  EXPECT_EQ(ReadField("09 00 00 00 00 00 00 04 C0", &Reader::Float), -2.5f);
  EXPECT_EQ(ReadField("09 00 00 00 00 00 00 F0 7F", &Reader::Float), INFINITY);
  EXPECT_THROW(ReadField("09 00 00 00 00 00 00 E0 7F", &Reader::Float), Error);
  EXPECT_THROW(ReadField("08 01 08 01 08 01 08 01 08 01", &Reader::Float), Error);
}

TEST(Wire, RefusesMalformedFields) {
  const char* const cases[] = {
      "08",                                // no value
      "08 80",                             // cut off in a varint
      "0D 01 02 03",                       // cut off in a fixed value
      "0A FF FF FF FF 0F 00",              // claims more than is there
      "08 FE FF FF FF FF FF FF FF FF 03",  // 65 bits
      "00 00",                             // field 0
      "0E 05",                             // no wire type
      "0C",                                // ends no group
      "0B 14",                             // ends another group
      "0B 10 05",                          // the group never ends
  };
  for (const char* bytes : cases) EXPECT_THROW(SkipAll(FromHex(bytes)), Error) << bytes;
}

TEST(Wire, ReadsAGroupLikeAMessage) {
  for (const char* hex : {"0A 02 10 05 18 07", "0B 10 05 0C 18 07"}) {
    const std::string bytes = FromHex(hex);
    Reader in(bytes);
    EXPECT_EQ(in.Next(), 1);
    in.Message([&] {
      EXPECT_EQ(in.Next(), 2);
      EXPECT_EQ(in.Int32(), 5);
      EXPECT_EQ(in.Next(), 0);
    });
    EXPECT_EQ(in.Next(), 3);
    EXPECT_EQ(in.Int32(), 7);
    EXPECT_EQ(in.Next(), 0);
  }
}

TEST(Wire, RefusesAMessageLeftHalfReadOrReadBeyondItsEnd) {
  const auto readOneField = [](Reader& in) {
    in.Message([&] {
      in.Next();
      in.Int32();
    });
  };
  for (const char* message : {"0A 04 10 05 18 07", "0B 10 05 18 07 0C", "0B 10 05", "0A 01 10 05"}) {
    EXPECT_THROW(ReadField(message, readOneField), Error) << message;
  }
}

TEST(Wire, ReadsAPackedRunToItsEndAndNoFurther) {
  const auto runOf = [](Type type) {
    return [type](Reader& in) {
      std::vector<int32_t> values;
      in.Packed(type, [&] { values.push_back(in.Int32()); });
      EXPECT_EQ(in.Next(), 2);
      return values;
    };
  };
  EXPECT_THAT(ReadField("0A 04 01 96 01 00 10 05", runOf(Type::Varint)), testing::ElementsAre(1, 150, 0));
  EXPECT_THAT(ReadField("0A 04 FE FF FF FF 10 05", runOf(Type::Fixed32)), testing::ElementsAre(-2));
  EXPECT_THAT(ReadField("0A 00 10 05", runOf(Type::Varint)), testing::IsEmpty());
  EXPECT_THROW(ReadField("0A 02 01 96 10 05", runOf(Type::Varint)), Error);
  EXPECT_THROW(ReadField("0A 03 01 02 03 10 05", runOf(Type::Fixed32)), Error);
  EXPECT_THROW(ReadField("08 01 01 10 05", runOf(Type::Varint)), Error);
}

TEST(Wire, GivesTheRawBytesOfAFieldAsTheyCame) {
  const char* const cases[] = {
      "88 80 00 81 00",              // header and value longer than need be
      "0A 82 00 68 69",              // so is the length
      "0B 10 05 1B 0A 00 1C 8C 00",  // a group in a group
  };
  for (const std::string field : cases) {
    const std::string bytes = FromHex("10 05 " + field + " 18 07");
    Reader in(bytes);
    in.Next();
    in.Skip();
    in.Next();
    EXPECT_EQ(test::ToHex(in.Raw()), field);
    EXPECT_EQ(in.Next(), 3);
  }
}

TEST(Wire, TakesAForeseenHeaderAndLeavesAnyOther) {
  const std::string bytes = FromHex("08 05 80 01 06 88 00 07 80 81 01 08 0A 01 80 01");
  Reader in(bytes);
  EXPECT_FALSE(in.NextIs(2, Type::Varint));
  EXPECT_FALSE(in.NextIs(1, Type::Bytes));
  ASSERT_TRUE(in.NextIs(1, Type::Varint));
  EXPECT_EQ(in.Varint(), 5u);
  EXPECT_FALSE(in.NextIs(32, Type::Varint));
  ASSERT_TRUE(in.NextIs(16, Type::Varint));
  EXPECT_EQ(test::ToHex(in.Raw()), "80 01 06");
  for (const int fieldOfLongHeader : {1, 2064}) {
    EXPECT_FALSE(in.NextIs(fieldOfLongHeader, Type::Varint));
    EXPECT_EQ(in.Next(), fieldOfLongHeader);
    in.Skip();
  }
  ASSERT_TRUE(in.NextIs(1, Type::Bytes));
  // The header's second byte lies outside the message, which so stays unread.
  EXPECT_THROW(in.Message([&] { EXPECT_FALSE(in.NextIs(16, Type::Varint)); }), Error);
}

TEST(Wire, LimitsDepth) {
  const auto readMessages = [](int depth) {
    Writer out;
    WriteNested(depth, out);
    WriteNested(depth, out);  // a neighbour adds nothing to the depth
    Reader in(out.GetBytes());
    ReadNested(in);
  };
  const auto skipGroups = [](int depth) { SkipAll(std::string(depth, '\x0B') + std::string(depth, '\x0C')); };
  EXPECT_NO_THROW(readMessages(100));
  EXPECT_THROW(readMessages(101), Error);
  EXPECT_NO_THROW(skipGroups(100));
  EXPECT_THROW(skipGroups(101), Error);
}

TEST(Wire, SurvivesMutatedBytes) {
  const std::string sample = FromHex("0A 06 0B 0A 02 10 05 0C 0A 05 0D 01 02 03 04 10 96 01");
  test::Mutator mutator(1);
  int refused = 0;
  for (int round = 0; round < test::MutationRounds(); ++round) {
    // A string has room behind its end, where the sanitizer would miss a read.
    const std::string mutated = mutator.Mutate(sample);
    const std::vector<char> bytes(mutated.begin(), mutated.end());
    Reader in({bytes.data(), bytes.size()});
    try {
      ReadNested(in);
    } catch (const Error&) {
      ++refused;
    }
  }
  EXPECT_GT(refused, 0);
  EXPECT_LT(refused, test::MutationRounds());
}
}  // namespace
}  // namespace platform::wire
