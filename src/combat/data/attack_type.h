#pragma once

#include <cstdint>

// What the number over somebody's head stands for.
enum class AttackType : int32_t {
  NONE = 0,
  ATTACK_HIT = 1,
  ATTACK_CRITICAL = 2,
  ATTACK_STRIKE = 3,
  ATTACK_MISS = 4,
  TREAT = 5,
  PARRY = 6,
  DEADLY = 9,
  ABSORB = 10,
  INVINCIBLE = 11,
  GET_HIT = 12,
  PET_HIT = 13,
  TREASURE_HIT = 14,
  UNYIELDING = 15,
  BACKFIRE = 16,
};
