#pragma once

#include "platform/core/not_built.h"
#include "platform/core/object.h"

class EntityPlayer;

// Shows the hit points of a boss whom the player fights. Not built yet: nobody can make one.
class PlayerBillboardManager final : public platform::Object {
 public:
  explicit PlayerBillboardManager(EntityPlayer& /*player*/) {
    throw platform::NotBuilt("PlayerBillboardManager.PlayerBillboardManager");
  }
};
