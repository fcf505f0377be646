#pragma once

#include <cstdint>

#include "platform/core/not_built.h"

class ACTActor;

// The weapons of a character by their numbers. Not built yet: so far nobody has one.
class ACTWeaponController {
 public:
  explicit ACTWeaponController(ACTActor& /*actor*/) {}

  void SetWeaponTrailEmit(int32_t /*weaponID*/, bool /*state*/) {
    throw platform::NotBuilt("ACTWeaponController.SetWeaponTrailEmit");
  }
};
