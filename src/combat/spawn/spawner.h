#pragma once

#include <cstdint>

#include "platform/math/vector.h"

class EntityCreature;

// Leaves behind what somebody's action makes. It looks where he looks, fights on his side, and knows him. A
// row that can't be read is logged, and leaves nothing.
struct Spawner {
  // A row of the table of thrown objects. It flies off from there.
  static void ThrowObject(int32_t id, platform::Vector3 place, const EntityCreature& caster);
  // A row of the table of traps. One that a trap has laid is that of whoever has laid the first.
  static void LayTrap(int32_t id, platform::Vector3 place, const EntityCreature& caster);
};
