#pragma once

#include <cstdint>

#include "platform/math/vector.h"

class EntityCreature;

// Makes what an action leaves behind: a creature that looks where the caster looks, fights on his side, and
// knows him. `id` names a row of its table. If that can't be read, this is logged, and nothing is made.
struct Spawner {
  // A thrown object, which flies off from `place`.
  static void ThrowObject(int32_t id, platform::Vector3 place, const EntityCreature& caster);
  // A trap. If another trap lays it, it belongs to whoever has laid the first.
  static void LayTrap(int32_t id, platform::Vector3 place, const EntityCreature& caster);
};
