#include "resource/pool/asset_status.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/core/engine_log.h"
#include "resource/loader/active_objects.h"
#include "resource/loader/asset_loader.h"
#include "resource/loader/bundle_source.h"
#include "resource/pool/asset_manifest.h"

using namespace platform;

namespace {
const std::deque<BundleRow>& AllBundles() { return BundleTable::Instance().All(); }

// An asset without bundles, and one that nobody knows, is loaded.
float GetLoadedShare(std::string_view path) {
  const AssetManifest& manifest = AssetManifest::Instance();
  const AssetManifest::Place* asset = manifest.TryFindAsset(path);
  if (!asset || manifest.GetBundles(*asset).empty()) return 1;
  const std::span<const AssetManifest::Place> bundles = manifest.GetBundles(*asset);
  const auto isActive = [](BundlePlace bundle) { return BundleTable::Instance()[bundle].isActive; };
  return static_cast<float>(std::ranges::count_if(bundles, isActive)) / static_cast<float>(bundles.size());
}

// Leaves out the bundles for which that is 0.
std::map<std::string, int32_t> CountBy(int32_t BundleRow::*number) {
  std::map<std::string, int32_t> counts;
  for (const BundleRow& row : AllBundles()) {
    if (row.*number > 0) counts[row.path] = row.*number;
  }
  return counts;
}
}  // namespace

float AssetStatus::GetLoadingProgress(const Paths& paths) {
  if (paths.empty()) return 1;
  float sum = 0;
  for (const std::string& path : paths) sum += GetLoadedShare(path);
  return sum / static_cast<float>(paths.size());
}

bool AssetStatus::HasLoadingAsset() { return GetLoadingAssetCount() > 0; }

bool AssetStatus::IsNeedLoadingAsset() { return AssetLoader::Instance().IsNeedLoadingAsset(); }

size_t AssetStatus::GetLoadingAssetCount() { return AssetLoader::Instance().GetLoadingAssetCount(); }

int32_t AssetStatus::GetLoadAssetCount() { return AssetLoader::Instance().GetLoadAssetCount(); }

RoutineHandle AssetStatus::WaitForLoadingAsset() {
  return AssetLoader::Instance().CreateWaitForLoadingAssetCoroutine();
}

bool AssetStatus::ExistsInLocal(std::string_view physicalPath) {
  const BundleRow* row = BundleTable::Instance().Find(physicalPath);
  return !row || !row->memory.IsExternalAsset() || BundleSource::Instance().IsStored(physicalPath);
}

bool AssetStatus::IsLoadedAsset(std::string_view physicalPath) {
  const BundleRow* row = BundleTable::Instance().Find(physicalPath);
  return row && row->loads > 0;
}

bool AssetStatus::IsActiveObject(std::string_view key) { return ActiveObjects::Instance().Contains(key); }

OrderedMap<std::string, AssetStatus::Paths> AssetStatus::GetActiveAssetDict() {
  OrderedMap<std::string, Paths> active;
  for (const BundleRow& row : AllBundles()) {
    if (row.isActive) active.Set(row.path, row.keys);
  }
  return active;
}

std::map<std::string, int32_t> AssetStatus::GetAssetLoadedCountSet() { return CountBy(&BundleRow::loads); }

std::map<std::string, int32_t> AssetStatus::GetAssetReferenceCountDict() {
  return CountBy(&BundleRow::references);
}

void AssetStatus::LogReference() {
  for (const auto& [path, count] : GetAssetReferenceCountDict())
    EngineLog::Info(fmt::format("LogReferenceCount: {}  {}", path, count));
}

std::set<std::string> AssetStatus::GetAssetToDeletePhysicalPathSet() {
  std::set<std::string> paths;
  for (const BundleRow& row : AllBundles()) {
    if (row.isToDelete && !row.IsInUse()) paths.insert(row.path);
  }
  return paths;
}
