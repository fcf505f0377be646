#include "proto/records/asset_records.h"

#include "proto/codec/data_serializer.h"
#include "support/world_test.h"

namespace {
using test::Raises, testing::ElementsAre, testing::Pair;

template <class T> T ThroughTheCodec(const T& record) {
  return DataSerializer::Read<T>(DataSerializer::Write(record));
}

TEST(CombineAssetRecordTest, OnlyResetPairsTheNamesWithTheirPositions) {
  CombineAssetRecord record = ThroughTheCodec(CombineAssetRecord{
      .assetBundleNameRecord = {"a", "b", "a"}, .assetBundlePositionRecord = {1, 2, 3, 4, 5, 6, 7}});
  EXPECT_TRUE(record.assetBundleInfo.IsEmpty());
  record.assetBundleInfo.Add("stale", {});

  record.Reset();

  EXPECT_THAT(record.assetBundleInfo,
              ElementsAre(Pair("a", ElementsAre(5, 6)), Pair("b", ElementsAre(3, 4))));
}

TEST(CombineAssetRecordTest, TooFewPositionsChangeNothing) {
  CombineAssetRecord record{.assetBundleNameRecord = {"a", "b"},
                            .assetBundlePositionRecord = {1, 2, 3},
                            .assetBundleInfo = {{"old", {}}}};

  EXPECT_THAT([&] { record.Reset(); }, Raises("3 positions for 2 bundles"));
  EXPECT_THAT(record.assetBundleInfo, ElementsAre(testing::Key("old")));
}

TEST(ReleaseAssetRecordTest, OnlyResetFindsThePlacesAndForgetsTheLookUps) {
  ReleaseAssetRecord record = ThroughTheCodec(
      ReleaseAssetRecord{.assetBundleNameRecord = {"a", "b", "a"}, .assetPathRecord = {"x", "x", "y"}});
  EXPECT_TRUE(record.assetBundleIdxDict.IsEmpty());
  EXPECT_TRUE(record.assetIdxDict.IsEmpty());
  record.assetIdxDict.Add("stale", 9);
  record.assetBundleMemoryDict.Add("a", 4);
  record.assetDependenceDict.Add("x", std::nullopt);

  record.Reset();

  EXPECT_THAT(record.assetBundleIdxDict, ElementsAre(Pair("a", 2), Pair("b", 1)));
  EXPECT_THAT(record.assetIdxDict, ElementsAre(Pair("x", 1), Pair("y", 2)));
  EXPECT_TRUE(record.assetBundleMemoryDict.IsEmpty());
  EXPECT_TRUE(record.assetDependenceDict.IsEmpty());
}

TEST(ReleaseAssetRecordTest, MoreNamesThanSixteenBitsCountChangeNothing) {
  ReleaseAssetRecord record{.assetPathRecord = std::vector<std::string>(65535, "x")};
  record.Reset();
  record.assetBundleNameRecord.push_back("a");
  record.assetPathRecord.push_back("y");

  EXPECT_THAT([&] { record.Reset(); }, Raises("65536 names"));
  EXPECT_THAT(record.assetIdxDict, ElementsAre(Pair("x", 65534)));
  EXPECT_TRUE(record.assetBundleIdxDict.IsEmpty());
}
}  // namespace
