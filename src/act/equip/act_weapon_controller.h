#pragma once

#include <cstdint>
#include <map>
#include <optional>

#include "platform/render/trail_renderer.h"

class ACTActor;

// Gives a weapon its number. It lies on the weapon's template.
struct ACTTagWeapon final : platform::Component {
  int32_t WeaponID = 0;
};

// Marks a point of a weapon's template. Nothing asks for it.
struct ACTWeaponColliderPoint final : platform::Component {};

// The trails of a character's weapons, by the numbers of these. They are looked up at first need, and what is
// put on after that has none.
class ACTWeaponController {
 public:
  explicit ACTWeaponController(ACTActor& actor) : actor(actor) {}

  void SetWeaponTrailEmit(int32_t weaponID, bool state);
  void ClearAllWeaponTrailEmit();

  // For the next creature.
  void Reset();

 private:
  using Trails = std::map<int32_t, platform::Ref<platform::TrailRenderer>>;

  Trails FindTrails() const;

  ACTActor& actor;
  std::optional<Trails> trails;
};
