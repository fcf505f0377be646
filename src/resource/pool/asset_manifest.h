#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"
#include "proto/records/asset_records.h"

// Knows which assets there are, and the bundles that each needs. The game names an asset by its path, and a
// bundle has a physical path. The last bundle of an asset is its own.
class AssetManifest {
 public:
  using Paths = std::vector<std::string>;
  // The number of an asset or a bundle in the manifest. A bundle has the same in the `BundleTable`.
  using Place = uint16_t;

  static AssetManifest& Instance() { return platform::Singleton<AssetManifest>(); }

  void Fill(ReleaseAssetRecord newRecord) { record = std::move(newRecord); }

  Paths GetAssetPaths() const { return record.assetPathRecord; }
  // These log a path that the manifest doesn't list.
  bool CheckAssetExists(std::string_view path) const { return FindAsset(path) != nullptr; }
  Paths GetDependAssetPhysicalPathList(std::string_view path) const;
  std::string ConvertPathToPhysicalPath(std::string_view path) const;  // empty for one without bundles

  // The place of an asset. Null for an unknown path, which `FindAsset` also logs.
  const Place* FindAsset(std::string_view path) const;
  const Place* TryFindAsset(std::string_view path) const { return record.assetIdxDict.Find(path); }
  const std::string& GetAssetPath(Place asset) const { return record.assetPathRecord[asset]; }
  std::span<const Place> GetBundles(Place asset) const { return record.GetAssetDependence(asset); }
  std::string_view GetOwnBundle(Place asset) const;  // empty for one without bundles

  // The versions of bundles, as a JSON object. A bundle that it doesn't name has version 0.
  void SetVersionInfo(std::string_view jsonContent);
  int32_t GetVersion(std::string_view physicalPath) const;

 private:
  ReleaseAssetRecord record;
  platform::OrderedMap<std::string, int32_t> versions;
};
