#include "act/equip/act_weapon_controller.h"

#include "act/actor/act_actor.h"

using namespace platform;

// Of several weapons with one number the last counts.
ACTWeaponController::Trails ACTWeaponController::FindTrails() const {
  Trails found;
  for (const Ref<ACTTagWeapon>& weapon : actor.GetOwner().GetAllInChildren<ACTTagWeapon>()) {
    if (const Ref<TrailRenderer> trail = weapon->GetOwner().GetInChildren<TrailRenderer>())
      found[weapon->WeaponID] = trail;
  }
  return found;
}

void ACTWeaponController::SetWeaponTrailEmit(int32_t weaponID, bool state) {
  if (!trails) trails = FindTrails();
  const auto trail = trails->find(weaponID);
  if (trail != trails->end() && trail->second) trail->second->emits = state;
}

void ACTWeaponController::SetWeaponTrailEmit(const ACTEventWeaponState& weapons) {
  for (const ACTWeaponState& weapon : weapons.WeaponStateList)
    SetWeaponTrailEmit(weapon.WeaponID, weapon.TrailEmit);
}

void ACTWeaponController::ClearAllWeaponTrailEmit() {
  if (!trails) return;
  for (const auto& [_, trail] : *trails) {
    if (trail) trail->emits = false;
  }
}

void ACTWeaponController::Reset() {
  ClearAllWeaponTrailEmit();
  trails.reset();
}
