#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "net/entity/entity.h"
#include "platform/core/object.h"
#include "platform/types/live_list.h"

// Any call of an entity may end it, so its memory stays until the frame ends.
struct RetireEntity {
  void operator()(Entity* entity) const { platform::Retire(std::unique_ptr<platform::Object>(entity)); }
};
using OwnedEntity = std::unique_ptr<Entity, RetireEntity>;

// The registered entities by id, and their owner. Game and scripts look at it while it changes.
class LiveEntities final : public platform::Object {
 public:
  int32_t Count() const { return static_cast<int32_t>(byId.size()); }
  bool ContainsKey(uint32_t id) const { return byId.contains(id); }
  // Null if there is none.
  Entity* GetItem(uint32_t id) const;
  bool Holds(const Entity& entity) const { return GetItem(entity.id) == &entity; }
  // Gives a copy of the list, in the order of their coming.
  std::vector<platform::Ref<Entity>> GetAll() const;

  // For the registry alone. Raises for an id that is taken.
  Entity& Add(OwnedEntity entity);
  // Null if there is none.
  OwnedEntity Take(uint32_t id);

  platform::LiveList<uint32_t> ids;  // in the order of their coming

 private:
  std::unordered_map<uint32_t, OwnedEntity> byId;
};
