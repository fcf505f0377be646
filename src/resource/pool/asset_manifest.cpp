#include "resource/pool/asset_manifest.h"

#include <fmt/format.h>

#include "platform/core/engine_log.h"
#include "platform/data/json.h"

using namespace platform;

const AssetManifest::Place* AssetManifest::FindAsset(std::string_view path) const {
  const Place* asset = TryFindAsset(path);
  if (!asset) EngineLog::Error(fmt::format("未找到该资源的打包信息：  {}", path));
  return asset;
}

AssetManifest::Paths AssetManifest::GetDependAssetPhysicalPathList(std::string_view path) const {
  const Place* asset = FindAsset(path);
  if (!asset) return {};
  Paths bundles;
  for (const Place bundle : GetBundles(*asset)) bundles.push_back(record.assetBundleNameRecord[bundle]);
  return bundles;
}

std::string AssetManifest::ConvertPathToPhysicalPath(std::string_view path) const {
  const Place* asset = FindAsset(path);
  return asset ? std::string(GetOwnBundle(*asset)) : "";
}

std::string_view AssetManifest::GetOwnBundle(Place asset) const {
  const std::span<const Place> bundles = GetBundles(asset);
  return bundles.empty() ? "" : std::string_view(record.assetBundleNameRecord[bundles.back()]);
}

void AssetManifest::SetVersionInfo(std::string_view jsonContent) {
  OrderedMap<std::string, int32_t> read;
  for (const auto& [path, version] : ParseJson(jsonContent).As<Map>()) read.Set(path, version.As<int32_t>());
  versions = std::move(read);
}

int32_t AssetManifest::GetVersion(std::string_view physicalPath) const {
  const int32_t* version = versions.Find(physicalPath);
  return version ? *version : 0;
}
