#include <fmt/core.h>
#include <gmock/gmock.h>

#include <algorithm>

#include "proto/codec/data_serializer.h"
#include "proto/reference/library_side.h"
#include "proto/reference/our_side.h"
#include "support/hex.h"
#include "support/world_test.h"

// All our types against the protobuf library and a schema that was written apart from them. A new field or
// record fails here until records.proto has it too.
namespace test {
namespace {
using IndependentCheck = WorldTest;  // a field that names a class needs the type registry

// A part is reached by its key alone: by its type it would travel inside its base.
proto::AnyRecord Read(const OurType& ours, std::string_view bytes) {
  if (!ours.isPart) return DataSerializer::ReadAny(bytes, *ours.type);
  platform::wire::Reader in(bytes);
  return DataSerializer::Deserialize(ours.key, {}, in);
}

std::string Write(const OurType& ours, const proto::AnyRecord& record) {
  platform::wire::Writer out;
  ours.isPart ? DataSerializer::Serialize(ours.key, record, out) : DataSerializer::WriteAny(record, out);
  return std::string(out.GetBytes());
}

// Empty if they are the same. A whole skill has too many lines to print.
std::string FirstDifference(std::string_view found, std::string_view expected) {
  if (found == expected) return "";
  const size_t same = std::ranges::mismatch(found, expected).in1 - found.begin();
  const size_t start = found.substr(0, same).rfind('\n') + 1;
  const auto line = [&](std::string_view text) { return text.substr(start, text.find('\n', start) - start); };
  return fmt::format("{} instead of {}", line(found), line(expected));
}

// From the library to us, back to the library, and from us to ourselves.
void Exchange(const OurType& ours, const library::Sample& sample) {
  const proto::AnyRecord record = Read(ours, sample.bytes);
  ASSERT_EQ(FirstDifference(ours.listValues(record), sample.values), "");

  const std::string bytes = Write(ours, record);
  const std::optional<library::Sample> theirs = library::Read(ours.name, bytes);
  ASSERT_TRUE(theirs) << ToHex(bytes);
  ASSERT_EQ(FirstDifference(theirs->values, sample.values), "");
  ASSERT_EQ(ToHex(bytes), ToHex(theirs->bytesWithPartsFirst));

  ASSERT_EQ(FirstDifference(ours.listValues(Read(ours, bytes)), sample.values), "");
}

TEST_F(IndependentCheck, TheSchemaDescribesEveryTypeAsWeDo) {
  std::vector<std::string> names;
  for (const OurType& ours : OurTypes()) {
    names.push_back(ours.name);
    EXPECT_EQ(ours.description, library::Describe(ours.name)) << ours.name;
  }
  EXPECT_THAT(names, testing::UnorderedElementsAreArray(library::MessageNames()));
}

TEST_F(IndependentCheck, TheLibraryAndWeReadEachOthersBytes) {
  for (const OurType& ours : OurTypes()) {
    SCOPED_TRACE(ours.name);
    for (const library::Sample& sample : library::MakeSamples(ours.name)) {
      EXPECT_NO_THROW(Exchange(ours, sample));
    }
  }
}
}  // namespace
}  // namespace test
