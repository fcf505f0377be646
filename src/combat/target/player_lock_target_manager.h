#pragma once

#include <cstdint>

#include "platform/core/not_built.h"
#include "platform/core/object.h"

class EntityPlayer;

// Whom the player fights. Not built yet: he has to choose by himself.
class PlayerLockTargetManager final : public platform::Object {
 public:
  explicit PlayerLockTargetManager(EntityPlayer& /*player*/) {}

  // The player has another target; 0 is nobody.
  void SetTarget(uint32_t /*id*/) { throw platform::NotBuilt("PlayerLockTargetManager.SetTarget"); }
  void ClearTarget() { throw platform::NotBuilt("PlayerLockTargetManager.ClearTarget"); }
  // He has touched somebody.
  void OnTouchEntity(uint32_t /*id*/) { throw platform::NotBuilt("PlayerLockTargetManager.OnTouchEntity"); }
  void OnMapIdChange() { throw platform::NotBuilt("PlayerLockTargetManager.OnMapIdChange"); }
  void ForceRefreshInSafeArea() {
    throw platform::NotBuilt("PlayerLockTargetManager.ForceRefreshInSafeArea");
  }

  void SetIsInBossTire(bool /*flag*/) { throw platform::NotBuilt("PlayerLockTargetManager.SetIsInBossTire"); }
  void SetIsMonsterFirst(bool /*flag*/) {
    throw platform::NotBuilt("PlayerLockTargetManager.SetIsMonsterFirst");
  }
};
