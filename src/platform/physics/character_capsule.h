#pragma once

#include <cstdint>

#include "platform/physics/capsule_collider.h"

namespace platform {
// Where a move has met something.
using CollisionFlags = int32_t;

// The body of a character.
class CharacterCapsule final : public CapsuleCollider {
 public:
  // What is below carries the capsule. Slopes that are too steep for that are at its sides.
  static constexpr CollisionFlags Sides = 1, Above = 2, Below = 4;

  // Moves its object, which slides along all that is no trigger. Layers that ignore each other pass through
  // each other, and colliders on the object or below it come along. One that does not run, or has no volume,
  // moves nobody.
  CollisionFlags Move(Vector3 displacement);
};
}  // namespace platform
