#pragma once

#include "act/system/act_asset_slot.h"
#include "graphics/effects/flow_flash_effect.h"
#include "proto/actdata/equipment.h"

// The light that flows over one piece of equipment.
class EquipFlow final : public platform::Object {
 public:
  using Materials = FlowFlashEffect::Materials;

  // Moves the light over these materials, which `wearer` wears. The textures of the light come later. `flow`
  // must stay alive until `End`.
  void Begin(platform::SceneObject& wearer, Materials materials, const ACTDataEquipFlow& flow);
  void End();
  // While the light isn't allowed, it goes on unseen.
  void SetAllowed(bool isSo);

 private:
  bool TakeTextures(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets);

  platform::Ref<FlowFlashEffect> effect;
  const ACTDataEquipFlow* record = nullptr;  // null if nothing flows
  bool isAllowed = true;
  ACTAssetSlot textures{AssetSlot::Fit::Of<&EquipFlow::TakeTextures>(this)};
};
