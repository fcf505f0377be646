#pragma once

#include "resource/pool/asset_slot.h"

// An `AssetSlot` for paths of the action data, which loads through the action system's own loader.
class ACTAssetSlot final : public AssetSlot {
 public:
  explicit ACTAssetSlot(Fit fit, Loads loads = Loads::OneAtATime);

  void Want(Paths paths, const platform::Action<>& callback = {});
};
