#pragma once

#include <cstdint>
#include <vector>

#include "world/entity/entity_lua_base.h"

// A group of dropped items.
class EntityDropItems : public EntityLuaBase {
 public:
  // Does nothing: the scripts show the models themselves, but still call this.
  void SetModelIds(const std::vector<int32_t>& /*modelIds*/) {}
};
