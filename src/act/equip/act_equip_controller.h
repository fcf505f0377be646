#pragma once

#include <array>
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

// All that a character wears, and how its skin is shown.
class ACTEquipController {
 public:
  using Skins = std::vector<platform::Ref<platform::SkinnedMeshRenderer>>;

  explicit ACTEquipController(ACTActor& actor);

  MeshEquip equipCloth, equipManteau, equipHead, equipHair;
  ACTEquipWeapon equipWeapon, equipDeputyWeapon;
  ACTEquipWing equipWing;
  ACTEquipEffect equipEffect;
  ACTEquipGuard equipGuard;

  // The part for that type of equipment. Null for hair and second weapons, which the game never puts on.
  ACTEquip* FindPart(ACTEquipmentType kind);

  // Puts the piece on the part for its type, in normal quality. Hair, second weapons and unknown records are
  // passed over.
  void AddEquip(int32_t equipID, int32_t particleID, int32_t flowID);
  void RemoveEquip(int32_t equipID);

  // Puts the weapons on the back or, with false, into the hands. While the character rides, nothing happens.
  void PackUpWeapon(bool isPackUp);
  bool IsPackedUp() const { return isPackedUp.value_or(false); }

  // These hold for what is worn now and for all that is put on later.
  void SetGuardShow(bool isShow) { equipGuard.Show(isShow); }
  void SetWingShow(bool isShow) { equipWing.Show(isShow); }
  void SetManteauShow(bool isShow) { equipManteau.Show(isShow); }
  void SetEquipFlowShow(bool isShow);
  bool canEquipFxShow = true;  // for what is put on later, and for weapons that change places

  // The skins that the model has brought along.
  const Skins& GetSkinnedMeshRenderers() const { return skins; }
  void SkinVisible(bool visible);
  // Lights up the skin for `duration` seconds of real time. At 1 it looks as usual.
  void HighLight(float duration, float value);

  // From now on body and head leave afterimages, as the event of a skill says.
  void GhostShadow(const ACTEventGhostShadow& event);

  // Once a frame.
  void Update();
  // To be called after somebody has changed the layers of the model.
  void RefreshLayers();
  // Takes the guard off, and ends all afterimages. What else it wears stays on until the next creature puts
  // on something.
  void ForgetOwner();
  void Reset();
  void OnActorDestroy() { equipGuard.TakeOff(); }

 private:
  template <class Visitor> void ForEach(const Visitor& visit);
  std::array<platform::Ref<platform::Transform>, 2> GetGhostParts() const;  // null where the model has none
  ACTEquip* FindPartOf(int32_t equipID);

  ACTActor& actor;
  const Skins skins;
  std::optional<bool> isPackedUp;  // empty before the first call of `PackUpWeapon`
  float highLightValue = 1;
  double highLightEndTime = 0;  // real time
};
