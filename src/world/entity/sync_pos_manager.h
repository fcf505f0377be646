#pragma once

#include <cstdint>

#include "platform/core/object.h"
#include "platform/math/vector.h"

class EntityCreature;

// Tells the server where a creature is that the player moves for it.
class SyncPosManager final : public platform::Object {
 public:
  explicit SyncPosManager(EntityCreature& owner);
  ~SyncPosManager() override { OnLeaveFollower(); }

  void OnEnterFollower();
  void OnLeaveFollower();

 private:
  void SyncPos();

  const platform::Ref<EntityCreature> owner;
  platform::Vector3 lastPosition;  // that the server knows
  uint32_t timer = 0;
};
