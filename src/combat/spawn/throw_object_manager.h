#pragma once

#include <memory>

#include "combat/spawn/spawn_manager.h"

namespace platform {
class Collider;
}
struct ThrowObjectData;

// Lets a thrown object fly: straight on, until it touches something, its time is up, or it comes near to a
// wall or a hill. On the way it casts its skills, and one at the end, and is gone soon after.
class ThrowObjectManager final : public SpawnManager {
 public:
  void SetOwner(EntityCreature& creature) override;
  void Release() override;

 private:
  void Update() override;
  void PlaySkill(int32_t slot, uint32_t targetId) override;
  void TakeOff();
  void OnTouch(platform::Ref<platform::Collider> /*other*/) { hasTouched = true; }

  std::shared_ptr<const ThrowObjectData> data;
  float speed = 0;     // metres a second, in game time
  double endTime = 0;  // real time, in seconds
  bool hasTouched = false;
};
