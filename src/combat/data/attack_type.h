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

// The bits of a blow. Without any it has missed.
struct DamageMode {
  static constexpr uint32_t Hit = 0x1, Critical = 0x2, Deadly = 0x4;
  static constexpr uint32_t Treat = 0x10, Parry = 0x20, Invincible = 0x40;
  static constexpr uint32_t Unyielding = 0x80;  // the target lives, whatever the damage
};
