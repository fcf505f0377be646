#pragma once

#include <cstdint>

#include "platform/core/object.h"
#include "world/entity/position_upload.h"

class EntityCreature;

// Tells the server where a creature is that the player's client moves in its place.
class SyncPosManager final : public platform::Object {
 public:
  explicit SyncPosManager(EntityCreature& owner);

  void Start();
  void Stop();

 private:
  void SyncPos();

  const platform::Ref<EntityCreature> owner;
  world::MoveWatch watch;
  uint32_t timer = 0;  // 0 while the server moves the creature
};
