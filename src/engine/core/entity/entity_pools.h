#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <string_view>

#include "engine/core/entity/live_entities.h"

// Keeps entities that have left the world for the next arrival of their type. They keep their script's table.
// Each type is sorted by a tag: the value that one of its attributes had on arrival.
class EntityPools {
 public:
  // Raises for a type that has its pool already, and for a type without a definition.
  void AddEntityTypePool(std::string_view typeName, std::string_view tagName);
  bool Contains(std::string_view typeName) const { return types.contains(typeName); }

  void Put(OwnedEntity entity);
  // Gives the entity that has waited longest, or null.
  OwnedEntity Take(std::string_view typeName, uint32_t tag);
  // Gives any entity that waits, or null.
  OwnedEntity TakeAny();

 private:
  using ByTag = std::map<uint32_t, std::deque<OwnedEntity>>;

  std::map<std::string, ByTag, std::less<>> types;
};
