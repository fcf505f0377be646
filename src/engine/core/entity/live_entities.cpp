#include "engine/core/entity/live_entities.h"

#include <utility>

using namespace platform;

Entity* LiveEntities::GetItem(uint32_t id) const {
  const auto found = byId.find(id);
  return found == byId.end() ? nullptr : found->second.get();
}

std::vector<Ref<Entity>> LiveEntities::GetAll() const {
  std::vector<Ref<Entity>> all;
  all.reserve(ids.items.size());
  for (const uint32_t id : ids.items) all.push_back(GetItem(id));
  return all;
}

Entity& LiveEntities::Add(OwnedEntity entity) {
  const uint32_t id = entity->id;
  const auto [place, isNew] = byId.try_emplace(id, std::move(entity));
  if (!isNew) throw Error("the id {} belongs to another entity", id);
  ids.items.push_back(id);
  return *place->second;
}

OwnedEntity LiveEntities::Take(uint32_t id) {
  const auto found = byId.find(id);
  if (found == byId.end()) return nullptr;
  OwnedEntity entity = std::move(found->second);
  byId.erase(found);
  std::erase(ids.items, id);
  return entity;
}
