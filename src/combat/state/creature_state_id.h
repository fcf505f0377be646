#pragma once

#include <cstdint>

// The states that do more than their rows of the table spell_state say.
struct CreatureStateId {
  static constexpr int32_t Death = 0;
  static constexpr int32_t NotFaceDefault = 10;
  static constexpr int32_t Ride = 22;
  static constexpr int32_t Transform = 23;
  static constexpr int32_t Ghost = 26;
  static constexpr int32_t Fly = 28;
  static constexpr int32_t Glide = 29;
};

// What a creature may do, unless a state forbids it.
enum class CharacterAction {
  ACTIVE_MOVE_ABLE,  // walk by itself
  MOVE_ABLE,         // be moved
  ATTACK_ABLE,
  HIT_ABLE,  // be hit
  TURN_ABLE,
  VISIBLE,
  SHOW,
  THINK_ABLE,
  COLLIDE_ABLE,
  TRANSMIT_ABLE,
  AUTO_MOUNT_ABLE,
  FACE_TO_DEFAULT_ABLE,
  SEARCH_ABLE,  // be found as a target
  RECOVER_ABLE,
};
inline constexpr size_t ACTION_IDX_LEN = 14;
