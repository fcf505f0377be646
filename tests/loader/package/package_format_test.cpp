/*
 * Checks the package format byte by byte and feeds it odd, damaged and mutated input. A package is
 * data in pages of 512 bytes, then the enciphered index records, then four bytes with the offset
 * at which the index starts; a backup holds just that tail. The helpers build such files by hand,
 * so a test can give a record the offset and length it likes. Damage has to raise an error that
 * names the file, and leave the disk as it was.
 */
#include "foundation/crypto/des_crypto.h"
#include "foundation/crypto/key_utils.h"
#include "foundation/crypto/secrets.h"
#include "foundation/text/text_utils.h"
#include "loader/package/encode_decoder.h"
#include "loader/package/package_test.h"
#include "platform/core/error.h"
#include "support/allocations.h"
#include "support/hex.h"
#include "support/mutator.h"

namespace test {
namespace {
using platform::Files;
using PackageFormatTest = PackageTest;

// Fills up to one page with zeros; more than 512 bytes would wrap the unsigned count.
std::string Page(std::string bytes) { return bytes.append(512 - bytes.size(), '\0'); }

std::string TailOf(std::string_view records, uint32_t indexOffset) {
  return DESCrypto::Encrypt(records, KeyUtils::GetIndexNumber()) + EncodeDecoder::EncodeUInt32(indexOffset);
}

// Two pages of data, and these records.
std::string PackageWith(std::string_view records) { return std::string(1024, 'x') + TailOf(records, 1024); }

std::string Record(uint32_t offset, uint32_t length, uint32_t pageLength, std::string id = "a") {
  return IndexInfo::Encode({.Id = id, .Offset = offset, .Length = length, .PageLength = pageLength});
}

TEST_F(PackageFormatTest, TheBytesAreThoseWorkedOutByHand) {
  foundation::Secrets::Use("indexBytes = Key-é01\nresBytes = 12345678\ndownloadKey = 12345678");
  // Enciphered by another tool: the live record of "a/坏.lua", then the deleted one of "old".
  const std::string index = FromHex(
      "AB 9B 51 6B 9F 9A 05 6F 8C 22 97 B2 9F 14 DE 86 4C 11 8B FF 4D 33 DF 45 B3 C0 D6 36 39 47 92 65 "
      "18 0C 17 14 A0 A1 BB AF 4F E8 63 4D D3 9E 53 A2 78 D7 86 BA 6B C9 83 D7 1D BE 4D 14 78 2A 77 20");
  // Little-endian 0x400 = 1024, the end of the two data pages.
  const std::string tail = index + FromHex("00 04 00 00");
  const std::string data = Page(FromHex("AC C7 DC")) + Page(FromHex("BD CA ED A2 35 17 50 62 7D 98"));

  Package().Init(Path());
  Save("old", "abc", 3);
  Save("a\\坏.lua", "return 123", -1);
  // The record is marked deleted, and its page stays in the data.
  Package().DeleteFile("old");
  Package().SaveIndexInfo();
  EXPECT_EQ(ToHex(*Files::Read(Path())), ToHex(data + tail));

  Package().GetAndBackUpIndexInfo();
  EXPECT_EQ(Files::Read(BackUpPath()), tail);
  EXPECT_EQ(Package().LoadFile("a/坏.lua"), "return 123");
  Package().SaveIndexInfo();
  EXPECT_EQ(Files::Read(Path()), data + tail) << "the deleted record comes back as it was";

  TakeInfo();
  Package().DeletedIndexes().at(0).ToString("{x}");
  EXPECT_THAT(TakeInfo(),
              Lines("[FileSystem{x}] Id:,FileName:old,Path:,Offset:0,Length:3,PageLength:512,Deleted:True"));
}

TEST_F(PackageFormatTest, OddButSoundPackagesOpen) {
  // Each row gives the bytes and how many live entries they open with. "no index" is eight bytes
  // and its offset is 8, so the index is empty. The record at 3 ends at 3 + 1021 = 1024, just
  // inside the data. "a\b" and "a/b" are one name. A deleted record is not held to the data area.
  const std::pair<std::string, size_t> bytesAndCounts[] = {
      {"", 0},
      {"abc", 0},
      {"anything" + FromHex("00 00 00 00"), 0},
      {"no index" + FromHex("08 00 00 00"), 0},
      {PackageWith(Record(3, 5, 1021)), 1},
      {PackageWith(Record(0, 1, 512, "a\\b") + Record(512, 1, 512, "a/b")), 1},
      {PackageWith(IndexInfo::Encode({.Offset = UINT32_MAX, .Length = 9, .Deleted = true})), 0},
      {PackageOf({{"empty", ""}, {"void", ""}}), 2},
  };
  for (const auto& [bytes, count] : bytesAndCounts) {
    Files::Write(Path(), bytes);
    EXPECT_EQ(ReadPackage(Path()).size(), count) << ToHex(bytes);
  }
}

TEST_F(PackageFormatTest, ADamagedIndexRaisesEachTimeAndChangesNoFile) {
  // "data" is four bytes, so offset 5 is beyond it. From offset 4 of "data, index" seven bytes are
  // left, and DES blocks have eight. 513 + 512 = 1025 is one more than the data area. UINT32_MAX +
  // 512 would wrap to 511 in 32 bits and look fine, so that sum must not be taken in 32 bits.
  const std::pair<std::string, std::string> bytesAndWords[] = {
      {"data" + FromHex("05 00 00 00"), "past the end"},
      {"data, index" + FromHex("04 00 00 00"), "whole blocks"},
      {PackageWith(Record(0, 1, 512).substr(0, 19)), "inside the field"},
      {PackageWith(Record(0, 513, 512)), "leaves its pages"},
      {PackageWith(Record(513, 1, 512)), "data area"},
      {PackageWith(Record(UINT32_MAX, 1, 512)), "data area"},
  };
  for (const auto& [bytes, words] : bytesAndWords) {
    Files::Write(Path(), bytes);
    // Twice, as a failed Init must not leave a state in which the next one passes.
    for (int attempt = 0; attempt < 2; ++attempt) EXPECT_THAT([] { Package().Init(Path()); }, Raises(words));
    EXPECT_THAT([] { Update({{"a", "1"}}); }, Raises("is damaged"));
    Package().Close();
    EXPECT_EQ(Files::Read(Path()), bytes);
    EXPECT_FALSE(Files::Exists(BackUpPath()));
  }

  Files::Write(Path(), PackageOf({{"a", "1"}}));
  Files::Write(BackUpPath(), TailOf(Record(0, 1, 512), 4096));
  EXPECT_THAT([] { Package().Init(Path()); }, Raises("the backup " + BackUpPath() + " is damaged"));
}

TEST_F(PackageFormatTest, NothingIsWrittenBeyondTheLimits) {
  // Two pages below 2^32. A file of 512 bytes takes one and leaves the index an offset that fits;
  // 513 bytes take two, and the index would start at 2^32, which four bytes cannot hold.
  constexpr uint32_t LastPage = UINT32_MAX - 1023;
  Files::Write(Path(), "");
  platform::File::OpenToWrite(Path(), platform::File::Mode::Update)  // a hole, which takes no room
      .WriteAt(LastPage, EncodeDecoder::EncodeUInt32(LastPage));
  Package().Init(Path());

  EXPECT_THAT([] { Save(std::string(65536, 'n'), "", 0); }, Raises("too long"));
  EXPECT_THAT([] { Save("large", Letters(513), 513); }, Raises("too large"));
  const std::string longestName(65535, 'n');
  Update({{longestName, Letters(512)}});
  EXPECT_EQ(ReadPackage(Path()), (Entries{{longestName, Letters(512)}}));
}

// The package opens or gives one error. No entry of one that opens asks for more memory than the package has
// bytes.
void ExpectHarmless(VornFileSystem::Variant variant, const auto& source, size_t size) {
  VornFileSystem package(variant);
  std::string damage;
  // The error is caught inside the measured call, so what raising it allocates counts too.
  const size_t largest = LargestAllocation([&] {
    try {
      package.Init(source);
    } catch (const platform::Error& error) {
      damage = error.what();
    }
  });
  EXPECT_LT(largest, 1u << 20);
  // Empty when the package opened, otherwise exactly one line in this form.
  EXPECT_THAT(damage, testing::MatchesRegex("(the index of [^\n]* is damaged: [^\n]*)?"));
  for (const IndexInfo& record : package.FileIndexs()) {
    ASSERT_LE(record.Length, size);
    EXPECT_EQ(package.LoadFile(record.Id).value().size(), record.Length);
  }
}

TEST_F(PackageFormatTest, MutatedPackagesBackUpsAndRecordsAreHarmless) {
  using enum VornFileSystem::Variant;
  const std::string records = Record(0, 500, 512, "a/b") + Record(512, 512, 512, "C") +
                              IndexInfo::Encode({.FileName = "gone", .Deleted = true});
  const std::string sound = PackageWith(records);
  const std::string shortOne = "data" + TailOf(Record(0, 4, 4), 4);  // so that most changes hit the tail
  const std::string guarded = DataPath("guarded");
  Files::Write(guarded, sound);

  Mutator mutator(1);
  for (int round = 0; round < MutationRounds() && !HasFailure(); ++round) {
    SCOPED_TRACE(round);
    const std::string mutant = mutator.Mutate(shortOne);
    Files::Write(Path(), mutant);
    ExpectHarmless(Local, Path(), mutant.size());

    Files::Write(VornFileSystem::BackUpPathOf(guarded), mutator.Mutate(TailOf(records, 1024)));
    ExpectHarmless(Local, guarded, sound.size());

    // Mutated before it is enciphered, so the changes reach the record fields themselves; a change
    // in the cipher text would garble whole blocks.
    const std::string image = PackageWith(mutator.Mutate(records));
    ExpectHarmless(Remote, foundation::AsBytes(image), image.size());
  }
}
}  // namespace
}  // namespace test
