#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/entity/live_entities.h"

// Entities that have left the world and wait for the next arrival of their type, apart by the value that one
// attribute had when they came. They keep their script's table.
class EntityPools {
 public:
  // Raises for a type that has its pool, and for one without a definition.
  void AddEntityTypePool(std::string_view typeName, std::string_view tagName);
  bool Contains(std::string_view typeName) const { return types.contains(typeName); }

  void Put(OwnedEntity entity);
  // The one that has waited longest, or null.
  OwnedEntity Take(std::string_view typeName, uint32_t tag);
  // Whoever waits, or null.
  OwnedEntity TakeAny();

 private:
  using ByTag = std::map<uint32_t, std::deque<OwnedEntity>>;

  std::map<std::string, ByTag, std::less<>> types;
};
