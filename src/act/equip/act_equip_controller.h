#pragma once

#include <optional>
#include <vector>

#include "act/equip/act_equip_effect.h"
#include "act/equip/act_equip_guard.h"
#include "act/equip/act_equip_weapon.h"
#include "act/equip/act_equip_wing.h"
#include "act/equip/mesh_equip.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "proto/actdata/timeline_events.h"

class ACTActor;

// What a character wears, and how its skin is shown.
class ACTEquipController {
 public:
  using Skins = std::vector<platform::Ref<platform::SkinnedMeshRenderer>>;

  explicit ACTEquipController(ACTActor& actor);

  MeshEquip equipCloth, equipManteau, equipHead, equipHair;
  ACTEquipWeapon equipWeapon, equipDeputyWeapon;
  ACTEquipWing equipWing;
  ACTEquipEffect equipEffect;
  ACTEquipGuard equipGuard;

  // The part that wears such equipment. Null for hair and second weapons, which the game never puts on.
  ACTEquip* FindPart(ACTEquipmentType kind);

  // In the place of its kind, with normal quality. Hair and second weapons are passed over, and so is an
  // unknown record.
  void AddEquip(int32_t equipID, int32_t particleID, int32_t flowID);
  void RemoveEquip(int32_t equipID);

  // Its weapons go to its back or, with false, to its hands. While it rides nothing happens.
  void PackUpWeapon(bool isPackUp);
  bool IsPackedUp() const { return isPackedUp.value_or(false); }

  // For what is worn now, and for all that comes later.
  void SetGuardShow(bool isShow) { equipGuard.Show(isShow); }
  void SetWingShow(bool isShow) { equipWing.Show(isShow); }
  void SetManteauShow(bool isShow) { equipManteau.Show(isShow); }
  void SetEquipFlowShow(bool isShow);
  bool canEquipFxShow = true;  // for what comes later, and weapons that change places

  // Those that the model brings along.
  const Skins& GetSkinnedMeshRenderers() const { return skins; }
  void SkinVisible(bool visible);
  // Lights up its skin for so many seconds of real time. At 1 it is as usual.
  void HighLight(float duration, float value);

  // Not built yet.
  void GhostShadow(const ACTEventGhostShadow& look, int32_t uid);

  // Once a frame.
  void Update();
  // After somebody has changed the layers of the model.
  void RefreshLayers();
  // The guard goes with its creature. All else stays on, until the next one puts on something.
  void ForgetOwner();
  void Reset();
  void OnActorDestroy() { equipGuard.TakeOff(); }

 private:
  template <class Visitor> void ForEach(const Visitor& visit);
  ACTEquip* FindPartOf(int32_t equipID);

  ACTActor& actor;
  const Skins skins;
  std::optional<bool> isPackedUp;  // none before the first wish, which always counts
  float highLightValue = 1;
  float highLightEndTime = 0;  // real time
};
