#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "platform/render/trail_renderer.h"
#include "proto/actdata/weapon_event.h"

class ACTActor;

// Gives a weapon its number. This component lies on the weapon's template.
struct ACTTagWeapon final : platform::Component {
  int32_t WeaponID = 0;
};

// Marks a point of a weapon's template. Nothing asks for it.
struct ACTWeaponColliderPoint final : platform::Component {};

// Switches the trails of a character's weapons on and off, by the numbers of the weapons. The trails are
// looked up once, at the first call: a weapon that is put on later has none.
class ACTWeaponController {
 public:
  explicit ACTWeaponController(ACTActor& actor) : actor(actor) {}

  void SetWeaponTrailEmit(int32_t weaponID, bool state);
  void SetWeaponTrailEmit(const ACTEventWeaponState& weapons);
  void ClearAllWeaponTrailEmit();

  // For the next creature.
  void Reset();

 private:
  using Trails = std::map<int32_t, platform::Ref<platform::TrailRenderer>>;

  Trails FindTrails() const;

  ACTActor& actor;
  std::optional<Trails> trails;
};
