#pragma once

#include "act/system/act_asset_slot.h"
#include "graphics/effects/flow_flash_effect.h"
#include "proto/actdata/equipment.h"

// The light that flows over one piece of equipment.
class EquipFlow final : public platform::Object {
 public:
  using Materials = FlowFlashEffect::Materials;

  // Drives the materials that an object wears. Its textures come later. The record must outlast it.
  void Begin(platform::SceneObject& wearer, Materials materials, const ACTDataEquipFlow& flow);
  void End();
  // While it isn't allowed, it goes on unseen.
  void SetAllowed(bool isSo);

 private:
  bool TakeTextures(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets);

  platform::Ref<FlowFlashEffect> effect;
  const ACTDataEquipFlow* record = nullptr;  // null if nothing flows
  bool isAllowed = true;
  ACTAssetSlot textures{AssetSlot::Fit::Of<&EquipFlow::TakeTextures>(this)};
};
