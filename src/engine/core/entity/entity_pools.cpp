#include "engine/core/entity/entity_pools.h"

#include <utility>

#include "net/definitions/def_parser.h"

using namespace platform;

namespace {
OwnedEntity TakeFirst(auto& byTag, auto place) {
  OwnedEntity first = std::move(place->second.front());
  place->second.pop_front();
  if (place->second.empty()) byTag.erase(place);
  return first;
}
}  // namespace

void EntityPools::AddEntityTypePool(std::string_view typeName, std::string_view tagName) {
  if (!types.try_emplace(std::string(typeName)).second) throw Error("{} has its pool already", typeName);
  const std::shared_ptr<EntityDef> definition = DefParser::Instance().GetEntityByName(typeName);
  if (!definition) throw Error("{} has a pool, but no definition", typeName);
  for (const auto& [id, property] : definition->Properties) {
    if (property->Name == tagName) property->CacheTag = true;
  }
}

void EntityPools::Put(OwnedEntity entity) {
  auto& waiting = types[entity->entityType][entity->cacheTag];
  waiting.push_back(std::move(entity));
}

OwnedEntity EntityPools::Take(std::string_view typeName, uint32_t tag) {
  const auto type = types.find(typeName);
  if (type == types.end()) return nullptr;
  const auto place = type->second.find(tag);
  return place == type->second.end() ? nullptr : TakeFirst(type->second, place);
}

OwnedEntity EntityPools::TakeAny() {
  for (auto& [typeName, byTag] : types) {
    if (!byTag.empty()) return TakeFirst(byTag, byTag.begin());
  }
  return nullptr;
}
