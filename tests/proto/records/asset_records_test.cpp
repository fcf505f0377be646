/*
 * Tests what the asset records make of their lists once they are read, and what the bits of a
 * memory word mean. The lists travel through the codec but the lookup maps do not, so Reset has to
 * run before a lookup can find anything. Reset builds the maps anew from the lists, or throws and
 * leaves them as they were.
 */
#include "proto/records/asset_records.h"

#include "proto/codec/data_serializer.h"
#include "support/world_test.h"

namespace {
using test::Raises, testing::ElementsAre, testing::Pair;

// Gives the record as it is after loading: what is not written, such as the maps, comes back
// empty.
template <class T> T ThroughTheCodec(const T& record) {
  return DataSerializer::Read<T>(DataSerializer::Write(record));
}

TEST(CombineAssetRecordTest, OnlyResetPairsTheNamesWithTheirPositions) {
  // Two positions go to each name, so the seventh is left over and ignored.
  CombineAssetRecord record = ThroughTheCodec(CombineAssetRecord{
      .assetBundleNameRecord = {"a", "b", "a"}, .assetBundlePositionRecord = {1, 2, 3, 4, 5, 6, 7}});
  EXPECT_TRUE(record.assetBundleInfo.IsEmpty());
  record.assetBundleInfo.Add("stale", {});

  record.Reset();

  // The second "a" replaces (1, 2) with (5, 6) but keeps the place of the first, and "stale" is
  // gone.
  EXPECT_THAT(record.assetBundleInfo,
              ElementsAre(Pair("a", ElementsAre(5, 6)), Pair("b", ElementsAre(3, 4))));
}

TEST(CombineAssetRecordTest, TooFewPositionsChangeNothing) {
  CombineAssetRecord record{.assetBundleNameRecord = {"a", "b"},
                            .assetBundlePositionRecord = {1, 2, 3},
                            .assetBundleInfo = {{"old", {}}}};

  // Two bundles need four positions. The check comes before the map is touched, so "old" survives.
  EXPECT_THAT([&] { record.Reset(); }, Raises("3 positions for 2 bundles"));
  EXPECT_THAT(record.assetBundleInfo, ElementsAre(testing::Key("old")));
}

// The dependences of an asset run from its start to the start of the next, or to the end of the
// list. The starts 0, 2, 2 give {1, 2}, nothing and {0}, which are places in the list of bundles.
ReleaseAssetRecord Sample() {
  return {.assetBundleNameRecord = {"a", "b", "a"},
          .assetBundleMemoryRecord = {4, 0, 8},
          .assetPathRecord = {"x", "none", "y"},
          .assetDependenceIdxRecord = {0, 2, 2},
          .assetDependenceRecord = {1, 2, 0}};
}

TEST(ReleaseAssetRecordTest, ResetFindsThePlacesByName) {
  ReleaseAssetRecord record = ThroughTheCodec(Sample());
  EXPECT_FALSE(record.ContainsAsset("x"));
  record.assetIdxDict.Add("stale", 9);

  record.Reset();

  EXPECT_THAT(record.assetBundleIdxDict, ElementsAre(Pair("a", 2), Pair("b", 1)));
  EXPECT_THAT(record.assetIdxDict, ElementsAre(Pair("x", 0), Pair("none", 1), Pair("y", 2)));
  EXPECT_THAT(record.GetAssetDependence(0), ElementsAre(1, 2));
  EXPECT_THAT(record.GetAssetDependence(1), testing::IsEmpty());
  EXPECT_THAT(record.GetAssetDependence(2), ElementsAre(0));
}

TEST(ReleaseAssetRecordTest, ListsThatDoNotFitChangeNothing) {
  const std::pair<void (*)(ReleaseAssetRecord&), const char*> damages[] = {
      {[](auto& record) { record.assetBundleNameRecord.assign(65536, "x"); }, "65536 names"},
      {[](auto& record) { record.assetBundleMemoryRecord.pop_back(); }, "differ in length"},
      {[](auto& record) { record.assetDependenceIdxRecord.pop_back(); }, "differ in length"},
      {[](auto& record) { record.assetDependenceRecord[1] = 3; }, "names bundle 3"},
      {[](auto& record) {
         // The starts must not fall, as they do here from 3 to 2.
         record.assetDependenceIdxRecord = {0, 3, 2};
       },
       "starts"},
      {[](auto& record) {
         record.assetDependenceIdxRecord = {-1, 2, 2};
       },
       "starts"},
      {[](auto& record) {
         // There are three dependences, so a start of 4 lies beyond their end.
         record.assetDependenceIdxRecord = {0, 2, 4};
       },
       "starts"},
  };
  for (const auto& [damage, words] : damages) {
    ReleaseAssetRecord record = Sample();
    // Fills the maps first, so that the count of 3 below shows they outlived the failed Reset.
    record.Reset();
    damage(record);
    EXPECT_THAT([&] { record.Reset(); }, Raises(words));
    EXPECT_EQ(record.assetIdxDict.Count(), 3u);
  }
}

TEST(MemoryWordTest, ReadsItsBits) {
  struct Case {
    int32_t word;
    bool closesFile;
    int32_t strategy;
    bool isFromFileSystem, isExternal;
  };
  // The strategy is half of what the bits 4, 8 and 0x10 hold, so 0x91 gives 8. The word 0 is an
  // exception and reads like 9: it closes the file and has strategy 4.
  for (const auto& [word, closesFile, strategy, isFromFileSystem, isExternal] : {
           Case{0, true, 4, false, false},
           Case{1, true, 0, false, false},
           Case{4, false, 2, false, false},
           Case{8, false, 4, false, false},
           Case{0x20, false, 0, true, false},
           Case{0x91, true, 8, false, true},
       }) {
    const MemoryWord memory(word);
    EXPECT_EQ(std::tuple(memory.ClosesFile(), memory.GetMemoryStrategy(), memory.IsLoadFromFileSystem(),
                         memory.IsExternalAsset()),
              std::tuple(closesFile, strategy, isFromFileSystem, isExternal))
        << word;
  }
  // The implied closing of word 0 is written out as bit 1, next to 0x10 for the new strategy.
  EXPECT_EQ(MemoryWord(0).With(MemoryWord::Kept), MemoryWord(0x11));
  // The old strategy bit 8 is replaced, while 0x20 stays.
  EXPECT_EQ(MemoryWord(0x28).With(MemoryWord::Kept), MemoryWord(0x30));
}
}  // namespace
