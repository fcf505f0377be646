#pragma once

#include <cstdint>

#include "combat/damage/skill_calculate.h"

// A hit that the client has judged, when it lands. By then whoever has struck may be gone.
struct LandingHit {
  // The target loses hit points, as if the server had said so, and may die of that.
  void Land() const;

  uint32_t casterID = 0, targetID = 0;
  SkillDamage damage;
};
