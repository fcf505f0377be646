#pragma once

#include "resource/pool/asset_slot.h"

// A place for assets that the action data name. The loader of the action system brings them.
class ACTAssetSlot final : public AssetSlot {
 public:
  explicit ACTAssetSlot(Fit fit, Loads loads = Loads::OneAtATime);

  void Want(Paths paths, const platform::Action<>& callback = {});
};
