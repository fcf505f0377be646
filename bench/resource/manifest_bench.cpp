/*
 * Times ReadReleaseManifest on a large generated JSON text against simdjson filling a plain map
 * from the dependence lists of the same text. Each side builds the text before its loop, so only
 * the reading is timed.
 */
#include <fmt/format.h>
#include <simdjson.h>

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "resource/pool/release_manifest.h"
#include "support/comparison.h"

namespace {
constexpr int AssetCount = 40'000;
constexpr int SharedCount = 4'000;  // bundles of textures and the like
constexpr int SharedPerAsset = 5;

std::string MakeManifest() {
  std::vector<std::string> words, lists;
  for (int i = 0; i < SharedCount; ++i) words.push_back(fmt::format("\"textures$shared_{}.png.u\":8", i));
  for (int asset = 0; asset < AssetCount; ++asset) {
    std::string bundles;
    for (int i = 0; i < SharedPerAsset; ++i)
      bundles += fmt::format("\"textures$shared_{}.png.u\",", (asset * 7 + i * 1009) % SharedCount);
    words.push_back(fmt::format("\"models$hero_{}.prefab.u\":8", asset));
    lists.push_back(
        fmt::format("\"models/hero_{0}.prefab\":[{1}\"models$hero_{0}.prefab.u\"]", asset, bundles));
  }
  return fmt::format(R"({{"assetMemoryDict":{{{}}},"assetDependenceDict":{{{}}}}})", fmt::join(words, ","),
                     fmt::join(lists, ","));
}

void ReadRecord(benchmark::State& state) {
  const std::string manifest = MakeManifest();
  for (auto _ : state) benchmark::DoNotOptimize(ReadReleaseManifest(manifest));
}

void FillMap(benchmark::State& state) {
  const std::string manifest = MakeManifest();
  for (auto _ : state) {
    // A new parser in each turn puts the allocation of its buffers into the time. It has to
    // outlive the loop below, as the paths and names are views into its document until they are
    // copied into the map.
    simdjson::dom::parser parser;
    const simdjson::dom::object lists = parser.parse(manifest)["assetDependenceDict"];
    std::unordered_map<std::string, std::vector<std::string>> map;
    for (const auto [path, bundles] : lists) {
      std::vector<std::string>& names = map[std::string(path)];
      for (const std::string_view bundle : bundles) names.emplace_back(bundle);
    }
    benchmark::DoNotOptimize(map);
  }
}

const bench::Row AssetManifest({.name = "asset_manifest",
                                .measured = ReadRecord,
                                .atMost = 1.2,
                                .baseline = FillMap,
                                .baselineText = "simdjson filling a map with the lists of names"});
}  // namespace
