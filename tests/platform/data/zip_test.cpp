#include "platform/data/zip_reader.h"
#include "platform/data/zip_writer.h"
#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/hex.h"
#include "support/world_test.h"
#include "support/zips.h"

namespace {
using namespace platform;
using namespace test;
using namespace testing;

using ZipTest = WorldTest;

OrderedEntries ContentOf(ZipReader&& zip) {
  OrderedEntries content;
  for (const ZipEntry& entry : zip.Entries()) {
    std::string& bytes = content.emplace_back(entry.name, "").second;
    zip.Read(entry, [&](std::string_view piece) { bytes += piece; });
  }
  return content;
}

std::string ManyPieces() {
  std::string text;
  for (int line = 0; line < 50'000; ++line) text += std::to_string(line * 7919) + '\n';
  return text;
}

TEST_F(ZipTest, WhatWasWrittenComesBackInOrderFromBytesAndFromAFile) {
  const OrderedEntries entries{{"z", ManyPieces()}, {"empty", ""}, {"地图/", ""}, {"地图/a", "one"}};
  for (const std::string password : {"", "sesame"}) {
    for (const int level : {0, 1, 9}) {
      SCOPED_TRACE(fmt::format("level {}, password {:?}", level, password));
      ZipWriter writer(password, level);
      for (const auto& [name, bytes] : entries) writer.Add(name, bytes);
      const std::string zip = writer.Finish();
      Files::Write(DataPath("a.zip"), zip);

      EXPECT_EQ(zip.size() > entries[0].second.size(), level == 0);
      EXPECT_TRUE(ContentOf(ZipReader(zip, password)) == entries);
      EXPECT_TRUE(ContentOf(ZipReader(*File::OpenToRead(DataPath("a.zip")), password)) == entries);
    }
  }
  EXPECT_THAT(ContentOf(ZipReader(ZipWriter().Finish())), IsEmpty());
}

TEST_F(ZipTest, ReadsWhatAnotherPackerWrote) {
  // "p" is enciphered and "q" is not.
  const std::string zip = FromHex(
      "50 4B 03 04 14 00 01 00 08 00 00 00 21 00 BD E9 5D 88 14 00 00 00 06 00 00 00 01 00 00 00 70 BA E0 "
      "52 E8 97 03 46 01 B3 8B 7B B2 F1 EB 51 A8 0F CE 9E 85 50 4B 03 04 14 00 00 00 08 00 00 00 21 00 CF "
      "62 20 19 07 00 00 00 05 00 00 00 01 00 00 00 71 2B C8 49 CC CC 03 00 50 4B 01 02 14 00 14 00 01 00 "
      "08 00 00 00 21 00 BD E9 5D 88 14 00 00 00 06 00 00 00 01 00 00 00 00 00 00 00 00 00 00 00 00 00 00 "
      "00 00 00 70 50 4B 01 02 14 00 14 00 00 00 08 00 00 00 21 00 CF 62 20 19 07 00 00 00 05 00 00 00 01 "
      "00 00 00 00 00 00 00 00 00 00 00 00 00 33 00 00 00 71 50 4B 05 06 00 00 00 00 02 00 02 00 5E 00 00 "
      "00 59 00 00 00 00 00");
  EXPECT_THAT(ContentOf(ZipReader(zip, "sesame")), ElementsAre(Pair("p", "hidden"), Pair("q", "plain")));
}

TEST_F(ZipTest, TheWriterStoresOneFixedTime) {
  constexpr size_t TimeAndDate = 10;
  EXPECT_EQ(ZipOf({{"a", "text"}}).substr(TimeAndDate, 4), FromHex("00 60 21 28"));
}

TEST_F(ZipTest, TheWriterRefusesWhatItCannotKeep) {
  EXPECT_THAT([] { ZipWriter("", 10); }, Raises("no level 10"));
  EXPECT_THAT([] { ZipInOrder({{"a", "1"}, {"a", "2"}}); }, Raises("cannot add \"a\""));

  ZipWriter writer;
  Files::Write(DataPath("gone"), "text");
  writer.AddFile("a", DataPath("gone"));
  Files::Delete(DataPath("gone"));
  EXPECT_THAT([&] { writer.Finish(); }, Raises("cannot read " + DataPath("gone")));
}

TEST_F(ZipTest, AWrongPasswordRaisesAndIsNotTold) {
  const std::string zip = ZipOf({{"a", "text"}}, "sesame");
  EXPECT_THAT([&] { ContentOf(ZipReader(zip)); }, Raises("cannot read \"a\" of the zip: No password"));

  // The cipher's own check is one byte, so some of these get past it.
  for (int guess = 0; guess < 1000; ++guess) {
    EXPECT_THAT([&] { ContentOf(ZipReader(zip, fmt::format("sesame{}", guess))); },
                ThrowsMessage<Error>(Not(HasSubstr("sesame"))));
  }
}

TEST_F(ZipTest, WhatIsNoZipRaises) {
  const std::string whole = ZipOf({{"a", "text"}});
  for (const std::string& bytes : {std::string(), std::string(100, 'x'), whole.substr(0, whole.size() - 1)})
    EXPECT_THAT([&] { ZipReader{bytes}; }, Raises("cannot open the zip"));
}

TEST_F(ZipTest, AnEntryMustBeWhatTheZipDeclares) {
  constexpr size_t Flags = 8, Checksum = 16, PackedSize = 20,
                   Size = 24;  // in its record of the zip's directory
  const struct {
    size_t field;
    std::string hex;
    std::string reason;
  } cases[] = {{Flags, "41 00 08 00", "cipher is not the traditional"},
               {Checksum, "00 00 00 00", "CRC error"},
               {Size, "0A 00 00 00", "longer than declared"},
               {Size, "F0 FF FF 7F", ""},
               {PackedSize, "00 00 00 00", "shorter than declared"}};
  for (const auto& [field, hex, reason] : cases) {
    std::string bytes = ZipOf({{"a", ManyPieces()}});
    bytes.replace(bytes.rfind("PK\1\2") + field, 4, FromHex(hex));
    ZipReader zip(bytes);
    const ZipEntry& entry = zip.Entries().at(0);

    uint64_t taken = 0;
    const auto read = [&] { zip.Read(entry, [&](std::string_view piece) { taken += piece.size(); }); };
    EXPECT_THAT(read, Raises(reason)) << hex;
    EXPECT_LE(taken, entry.size);
  }
}
}  // namespace
