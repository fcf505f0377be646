#pragma once

#include <cstdint>

#include "platform/core/object.h"

class EntityPlayer;

// Shows the hit points of the boss whom the player fights, while that boss is near. Hides those of others
// whom he has struck after a while.
class PlayerBillboardManager final : public platform::Object {
 public:
  explicit PlayerBillboardManager(EntityPlayer& player);

  const int32_t bloodMissTime;  // seconds for which the hit points of somebody stay

 private:
  void Update();
  void HideOldBoards() const;
  uint32_t FindBoss() const;
  void ShowBoss(uint32_t boss);

  const platform::Ref<EntityPlayer> player;
  const int32_t bossDistance;  // metres
  int frame = 0;
  uint32_t bossId = 0;  // 0 is none
};
