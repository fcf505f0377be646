#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "net/entity/entity.h"
#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/types/type.h"

// Every entity that the client holds: the mirrors of the servers' and those that it makes for itself.
class EntityMgr final : public platform::Object {
 public:
  using AttrSet = platform::Action<Entity&>;

  static constexpr uint32_t ClientEntityIDMax = 0x80000;  // ids from here on are the servers'

  static EntityMgr& Instance();

  // A class derived from `Entity`. The first one of a name stays.
  void RegisterEntityType(std::string_view entityTypeName, const platform::Type& entityClass);
  // For all other names.
  void RegisterDefaultEntityType(const platform::Type& entityClass);

  platform::Ref<Entity> CurrentEntity() const;
  bool IsCurrentEntity(uint32_t id) const;
  bool HasEntity(uint32_t id) const { return GetEntity(id) != nullptr; }
  // Null if there is none.
  Entity* GetEntity(uint32_t id) const;
  static bool IsClientEntity(const Entity& entity) { return entity.id < ClientEntityIDMax; }

  // The entity is in the world when these return. `attrSet` may be empty; what it raises is logged.
  Entity& CreateEntity(uint32_t id, std::string_view entityTypeName, const AttrSet& attrSet);
  Entity& CreateClientEntity(std::string_view entityTypeName, const AttrSet& attrSet);
  void DestroyEntity(uint32_t id);

  // One attribute, to the entity's table, its setter and its listeners.
  void SetAttr(Entity& entity, std::string_view attrName, const platform::Value& value);

  // From now on entities of that type wait for their next arrival, apart by the value of that attribute.
  // Raises for a type that has a pool.
  void AddEntityTypePool(std::string_view typeName, std::string_view tagName);

  void OnEnterScene();
  void OnLeaveScene();
  void DestroyAllEntities();
  void DestroyAllOtherEntities();
  void DestroyAllOtherServerEntities();
};
