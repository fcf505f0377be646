#pragma once

#include "combat/managers/pooled_manager.h"

enum class ConditionEventType { OnGround = 1 };

// What buffs want to happen on an occasion. Not built yet: nothing wants anything.
class ConditionEventManager final : public PooledManager {
 public:
  void Trigger(ConditionEventType /*type*/) {}
};
