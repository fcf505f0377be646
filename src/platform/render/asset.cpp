/*
 * Owns all stored assets in one map, keyed by address. `StoreAny` puts an asset in, and
 * `DestroyNow` takes it out and hands it to `Retire`.
 */
#include "platform/render/asset.h"

#include <unordered_map>

#include "platform/core/singleton.h"
#include "platform/scene/scene.h"

namespace platform {
namespace {
struct LivingAssets {
  std::unordered_map<const Asset*, std::unique_ptr<Asset>> owners;
};
}  // namespace

Asset::Asset(std::string_view name) : name(name), instanceId(Scenes::NewInstanceId()) {}

size_t Asset::CountLiving() { return Singleton<LivingAssets>().owners.size(); }

void Asset::StoreAny(std::unique_ptr<Asset> asset) {
  const Asset* key = asset.get();
  Singleton<LivingAssets>().owners.emplace(key, std::move(asset));
}

void DestroyNow(Ref<Asset> asset) {
  if (!asset) return;
  // Extracting moves the owner out without ending the asset; one that is not stored is passed
  // over.
  if (auto stored = Singleton<LivingAssets>().owners.extract(asset.Get())) Retire(std::move(stored.mapped()));
}
}  // namespace platform
