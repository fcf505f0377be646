#pragma once

#include "resource/pool/asset_slot.h"

// An `AssetSlot` for paths of the action data, which loads through the action system's own loader. A wish for
// what has neither its pack nor a substitute waits for the pack.
class ACTAssetSlot final : public AssetSlot {
 public:
  explicit ACTAssetSlot(Fit fit, Loads loads = Loads::OneAtATime);

  void Want(Paths paths, const platform::Action<>& callback = {});
  void Clear();

 private:
  void WantAgain();
  void StopWaiting();

  Paths awaited;  // by the wish that waits for a pack; empty if none does
};
