#pragma once

#include <cstdint>

#include "combat/managers/pooled_manager.h"

enum class ConditionEventType : int32_t { OnGround = 1 };

// Keeps what buffs want to happen on an occasion, such as a landing.
class ConditionEventManager final : public PooledManager {
 public:
  static constexpr int32_t NoBuff = 0;

  void Release() override;

  // From now on the creature gets that buff whenever it lands.
  void AddBuffOnGround(int32_t bufferID) { addBuffId = bufferID; }
  void Trigger(ConditionEventType type);

 private:
  int32_t addBuffId = NoBuff;
};
