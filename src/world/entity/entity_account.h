#pragma once

#include <cstdint>
#include <string>

#include "world/entity/entity_lua_base.h"

// The entity that stands for the account until a character enters the world.
class EntityAccount : public EntityLuaBase {
 public:
  EntityAccount();

  // Takes the server's time, in milliseconds. The scripts hear the full seconds. Raises below one second.
  void sync_time_resp(int64_t serverTimeMs);
};
