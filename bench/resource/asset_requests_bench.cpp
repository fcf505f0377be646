/*
 * Times two uses of the shared ObjectPool against a made-up manifest of 10,000 assets. One asks
 * again for assets that are already loaded, with bare map look-ups as the yardstick; the other
 * loads a bundle per frame beside many or few waiting requests. World has to be built before Pool,
 * because Pool takes its root path from the working folder that World sets. Pool then hands the
 * manifest to ObjectPool, and bundle files exist just for the assets passed to PutBundles.
 */
#include <fmt/format.h>

#include <string>
#include <unordered_map>
#include <vector>

#include "foundation/text/a10001.h"
#include "foundation/text/text_utils.h"
#include "platform/assets/bundle_writer.h"
#include "platform/files/files.h"
#include "platform/scene/frame.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int Assets = 10'000;
constexpr int BundlesOfEach = 8;
constexpr int Requests = 100;

std::string BundleName(int number) {
  return fmt::format("Characters$Avatar${}$Textures${}_body.png.u", number % 977, number);
}
std::string AssetName(int asset) { return fmt::format("Characters/Avatar/{0}/{0}.prefab", asset); }

// The assets that are asked for lie all over the manifest.
int Wanted(int request) { return request * 97; }

// Each asset has one bundle of its own, and shares the other seven with the next ones.
int BundleOf(int asset, int place) { return (asset + BundlesOfEach - 1 - place) % Assets; }

ReleaseAssetRecord MakeManifest(int32_t memory) {
  ReleaseAssetRecord record;
  for (int asset = 0; asset < Assets; ++asset) {
    record.assetBundleNameRecord.push_back(BundleName(asset));
    record.assetBundleMemoryRecord.push_back(memory);
    record.assetPathRecord.push_back(AssetName(asset));
    // The start of this asset's run in the flat dependence list. Runs have equal length, so asset
    // 3 starts at 24.
    record.assetDependenceIdxRecord.push_back(asset * BundlesOfEach);
    // Place 7 yields the asset's own bundle, so that comes last. Asset 9,999 wraps round: its
    // place 0 is bundle 10,006 % 10,000 = 6. Indices stay below 10,000 and fit in 16 bits.
    for (int place = 0; place < BundlesOfEach; ++place)
      record.assetDependenceRecord.push_back(static_cast<uint16_t>(BundleOf(asset, place)));
  }
  return record;
}

// A pool with all assets, and with the files of some bundles.
class Pool {
 public:
  explicit Pool(const ReleaseAssetRecord& manifest) {
    a10001::LoadLocal();
    pool.Initialize(Folders::Instance().working + "/", manifest, 0, true);
  }

  void PutBundles(int asset) const {
    for (int place = 0; place < BundlesOfEach; ++place) {
      // Files get lower-case names, while the manifest keeps the capitals.
      const std::string name = foundation::LowerCased(BundleName(BundleOf(asset, place)));
      Files::Write(pool.ASSET_ROOT_PATH + name, bundle);
    }
  }

  ObjectPool& pool = ObjectPool::Instance();

 private:
  const std::string bundle = BundleWriter().AddText("text", "words").Write();
};

void AskForLoaded(benchmark::State& state) {
  // Static because the function is called many times in a measurement, and the names need building
  // just once.
  static const ReleaseAssetRecord Manifest = MakeManifest(0);
  const bench::World world;
  const Pool assets(Manifest);
  std::vector<std::string> paths;
  // Wanted assets lie 97 apart and use eight bundles in a row, so no two share a file. That makes
  // 800 bundles, as many as the baseline looks up.
  for (int i = 0; i < Requests; ++i) {
    assets.PutBundles(Wanted(i));
    paths.push_back(AssetName(Wanted(i)));
  }
  int answers = 0;
  const auto count = AssetAnswer<Object>::Unowned([&](Ref<Object> object) { answers += bool(object); });
  const auto ask = [&] {
    for (const std::string& path : paths) assets.pool.GetObject(path, count);
    Frame::Step(0.02);
  };
  // Loads the assets before timing starts. By the end of the second frame all 200 answers must
  // have come with an object.
  ask();
  ask();
  if (answers != 2 * Requests) state.SkipWithError("an asset is missing");
  for (auto _ : state) ask();
}

void LookUpBundles(benchmark::State& state) {
  std::unordered_map<std::string, int> places;
  for (int i = 0; i < Assets; ++i) places[BundleName(i)] = i;
  std::vector<std::string> names;
  for (int i = 0; i < Requests; ++i) {
    for (int place = 0; place < BundlesOfEach; ++place)
      names.push_back(BundleName(BundleOf(Wanted(i), place)));
  }
  for (auto _ : state) {
    for (const std::string& name : names) benchmark::DoNotOptimize(places.find(name)->second);
  }
}

const bench::Row AssetRequest({.name = "asset_request",
                               .measured = AskForLoaded,
                               .atMost = 3,
                               .baseline = LookUpBundles,
                               .baselineText = "800 look-ups in an unordered_map"});

// One bundle arrives in each frame. All waiting requests name that bundle, too, but want its file in the
// folder of copies.
template <int Waiting> void LoadBesideWaiting(benchmark::State& state) {
  constexpr int32_t DeletedAtRelease = 0x5;
  constexpr int Paths = 20;
  static const ReleaseAssetRecord Manifest = MakeManifest(DeletedAtRelease);
  const bench::World world;
  const Pool assets(Manifest);
  // Steps of eight suffice, since asset 0 brings bundles 0 to 7, asset 8 brings 8 to 15 and asset
  // 16 brings 16 to 23.
  for (int i = 0; i < Paths; i += BundlesOfEach) assets.PutBundles(i);
  ObjectPool::Paths bundles;
  for (int i = 0; i < Paths; ++i) bundles.push_back(BundleName(i));
  for (int i = 0; i < Waiting; ++i) assets.pool.PreloadAssetFile(bundles, nullptr);
  Frame::Step(0.02);

  for (auto _ : state) {
    // Bundle 7 stands first in the dependences of asset 0, the asset released below.
    assets.pool.LoadAssetByPhysicalPath({bundles[BundlesOfEach - 1]}, nullptr);
    Frame::Step(0.02);
    assets.pool.Release(AssetName(0));
  }
  // Expects at least one load per turn. A bundle that stayed loaded between turns would leave
  // nothing to measure.
  if (AssetStatus::GetLoadAssetCount() < state.iterations()) state.SkipWithError("nothing was loaded");
}

const bench::Row AssetWaiting({.name = "asset_waiting",
                               .measured = LoadBesideWaiting<500>,
                               .atMost = 2,
                               .baseline = LoadBesideWaiting<5>,
                               .baselineText = "the same frame with 5 requests waiting"});
}  // namespace
