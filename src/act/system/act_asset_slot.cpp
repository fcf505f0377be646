#include "act/system/act_asset_slot.h"

#include "act/system/act_system_driver.h"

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
  AssetSlot::Want(Loader()->GetResMappings(paths), callback);
}
