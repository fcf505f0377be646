/*
 * Checks how the JSON text of a manifest turns into the flat lists of a record, where a path
 * refers to its bundles by index, and which complaint a malformed text raises.
 */
#include "resource/pool/release_manifest.h"

#include "support/world_test.h"

namespace {
using test::Raises;
using testing::ElementsAre;

TEST(ReleaseManifests, BecomeRecordsInTheirOrder) {
  const ReleaseAssetRecord record = ReadReleaseManifest(R"({
      "assetDependenceDict": {"z.prefab": ["b.u", "gone.u", "a.u"], "empty": [], "a.png": ["a.u"]},
      "assetMemoryDict": {"b.u": 8, "a.u": 296}})");

  // The index is the place in assetMemoryDict: b.u is 0 and a.u is 1, so z.prefab gives 0 and 1,
  // and gone.u, which has no entry there, drops out.
  EXPECT_THAT(record.assetBundleNameRecord, ElementsAre("b.u", "a.u"));
  // Only the low eight bits are kept: 296 - 256 = 40.
  EXPECT_THAT(record.assetBundleMemoryRecord, ElementsAre(8, 40));
  EXPECT_THAT(record.assetPathRecord, ElementsAre("z.prefab", "empty", "a.png"));
  const auto bundlesOf = [&](std::string_view path) {
    return record.GetAssetDependence(*record.assetIdxDict.Find(path));
  };
  EXPECT_THAT(bundlesOf("z.prefab"), ElementsAre(0, 1));
  EXPECT_THAT(bundlesOf("empty"), ElementsAre());
  EXPECT_THAT(bundlesOf("a.png"), ElementsAre(1));
}

TEST(ReleaseManifests, SayWhatIsWrongWithThem) {
  // The memory is looked at first: "{}" lacks both parts, but the complaint names assetMemoryDict.
  const std::pair<const char*, const char*> cases[] = {
      {"<html>", "no JSON"},
      {"[]", "the JSON text is no object"},
      {"{}", "the JSON text has no \"assetMemoryDict\""},
      {R"({"assetMemoryDict": {}, "assetDependenceDict": null})", "\"assetDependenceDict\" is no object"},
      {R"({"assetMemoryDict": {"a.u": "8"}, "assetDependenceDict": {}})", "\"a.u\" is of another kind"},
      {R"({"assetMemoryDict": {}, "assetDependenceDict": {"a": "a.u"}})", "\"a\" is no list"},
      {R"({"assetMemoryDict": {}, "assetDependenceDict": {"a": [7]}})", "\"a\" is no text"},
  };
  for (const auto& [text, complaint] : cases)
    EXPECT_THAT([&] { ReadReleaseManifest(text); }, Raises(complaint));
}
}  // namespace
