#pragma once

#include <cstdint>
#include <vector>

#include "world/entity/entity_lua_base.h"

// A group of dropped items.
class EntityDropItems : public EntityLuaBase {
 public:
  // The scripts still call it. What the models are, they show themselves.
  void SetModelIds(const std::vector<int32_t>& /*modelIds*/) {}
};
