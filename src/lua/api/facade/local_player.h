#pragma once

#include "world/entity/entity_player.h"

namespace lua_api {
// For rows that need the local player: raises without one.
inline EntityPlayer& LocalPlayer() {
  EntityPlayer* player = EntityPlayer::Shared().Player.Get();
  if (!player) throw platform::Error("there is no player");
  return *player;
}
}  // namespace lua_api
