#include "act/system/act_asset_slot.h"

#include <algorithm>
#include <utility>

#include "act/system/act_system_driver.h"
#include "resource/mapping/pack_waiters.h"
#include "resource/mapping/resource_mapping_manager.h"

using platform::Ref;

namespace {
// Null while the action system does not run.
Ref<IACTAssetLoader> Loader() {
  const Ref<ACTSystemDriver> driver = ACTSystemDriver::GetInstance();
  return driver ? Ref(driver->ObjectPool->assetLoader()) : nullptr;
}
}  // namespace

ACTAssetSlot::ACTAssetSlot(Fit fit, Loads loads) : AssetSlot(std::move(fit), Loader(), loads) {}

void ACTAssetSlot::Want(Paths paths, const platform::Action<>& callback) {
  StopWaiting();
  const Paths mapped = Loader()->GetResMappings(paths);  // and turns `paths` into those of the mapping
  if (std::ranges::none_of(paths, ResourceMappingManager::IsMissing))
    return AssetSlot::Want(mapped, callback);
  Postpone(callback);
  awaited = std::move(paths);
  PackCame::Instance().Add<&ACTAssetSlot::WantAgain>(this);
}

void ACTAssetSlot::Clear() {
  StopWaiting();
  AssetSlot::Clear();
}

void ACTAssetSlot::WantAgain() {
  if (!awaited.empty()) Want(awaited);
}

void ACTAssetSlot::StopWaiting() {
  if (awaited.empty()) return;
  awaited.clear();
  PackCame::Instance().Remove<&ACTAssetSlot::WantAgain>(this);
}
