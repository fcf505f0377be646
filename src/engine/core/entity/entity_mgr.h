#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "engine/core/entity/client_ids.h"
#include "engine/core/entity/entity_arrivals.h"
#include "engine/core/entity/entity_pools.h"
#include "engine/core/entity/entity_sync.h"
#include "engine/core/entity/live_entities.h"
#include "platform/core/delegate.h"
#include "platform/core/object.h"
#include "platform/types/type.h"

// Holds every entity of the client: the mirrors of the servers' entities, and those that it makes for itself.
// Main thread only.
//
// An entity's hooks may do anything here, also destroy the entity. Then what was still to come for it is left
// out. An `Entity&` stays good to the end of the frame, and its `IsAlive` tells whether the entity is gone.
class EntityMgr final : public platform::Object {
 public:
  using AttrSet = platform::Action<Entity&>;

  static constexpr uint32_t ClientEntityIDMax = ClientIDs::End;

  // The first call raises unless the driver is there.
  static EntityMgr& Instance();
  EntityMgr();

  // The class must derive from `Entity`. The first one for a name stays.
  void RegisterEntityType(std::string_view entityTypeName, const platform::Type& entityClass);
  // Names the class for all other types. Their entities get no attributes from the servers.
  void RegisterDefaultEntityType(const platform::Type& entityClass);
  bool IsEntityTypeRegistered(std::string_view entityTypeName) const {
    return entityNameType.contains(entityTypeName);
  }

  // The entity that the client is attached to, or null.
  platform::Ref<Entity> CurrentEntity() const { return currentEntity; }
  void SetCurrentEntity(platform::Ref<Entity> entity) { currentEntity = entity; }
  bool IsCurrentEntity(uint32_t id) const { return currentEntity && currentEntity->id == id; }

  bool HasEntity(uint32_t id) const { return entities.ContainsKey(id); }
  // Null if there is none.
  Entity* GetEntity(uint32_t id) const { return entities.GetItem(id); }
  std::shared_ptr<EntityDef> GetEntityDef(uint32_t id) const;
  LiveEntities& GetEntitys() { return entities; }
  platform::LiveList<uint32_t>& GetEntityIDs() { return entities.ids; }
  static bool IsClientEntity(const Entity& entity) { return entity.id < ClientEntityIDMax; }

  // Gives the registered entity if the id is known. Raises if no class fits the name.
  Entity& CreateEntity(uint32_t id, std::string_view entityTypeName);
  // The entity is in the world when these return. `attrSet` may be empty; what it raises is logged.
  Entity& CreateEntity(uint32_t id, std::string_view entityTypeName, const AttrSet& attrSet);
  Entity& CreateClientEntity(std::string_view entityTypeName, const AttrSet& attrSet);
  // Also cancels its arrival if it still waits. What `OnRelease` raises goes to the caller, and the entity
  // stays.
  void DestroyEntity(uint32_t id);
  // Makes the next of the servers' entities that have come into view. Called in each frame.
  void Update() { arrivals.Update(); }

  // Passes an attribute to the entity's table, its setter and its listeners.
  void SetAttr(Entity& entity, std::string_view attrName, const platform::Value& value);
  // The same without the table.
  void SetAttrDelegate(Entity& entity, std::string_view attrName, const platform::Value& value);
  // Whether the entity was destroyed, or waits in a pool.
  bool HasLeft(const Entity& entity) const;

  // From now on entities of that type wait for their next arrival, apart by the value of that attribute.
  // Raises for a type that has a pool.
  void AddEntityTypePool(std::string_view typeName, std::string_view tagName) {
    pools.AddEntityTypePool(typeName, tagName);
  }
  EntityPools& GetEntityTypePool() { return pools; }
  // Whoever waits in a pool leaves the world for good.
  void ClearEntityPool();

  void OnEnterScene();
  void OnLeaveScene();
  bool IsInSpace() const { return inSpace; }

  void DestroyAllEntities();
  // At a change of scene. The player stays, with its pet, its spirits and what shows it, and so do the models
  // in panels.
  void DestroyAllOtherEntities();
  bool CanClearWhenDestroyAll(const Entity& entity) const;
  // When the line to the server is gone. The client's own entities stay, and so do the pools.
  void DestroyAllOtherServerEntities();

 private:
  OwnedEntity Make(std::string_view entityTypeName) const;
  void TakeRole(Entity& entity, platform::Ref<Entity>& role);
  // Passes over entities that are gone when their turn comes. New ones are not visited.
  template <class Action> void Visit(const std::vector<platform::Ref<Entity>>& chosen, Action action);
  template <class Test> void DestroyAllThat(Test test);

  std::map<std::string, const platform::Type*, std::less<>> entityNameType;
  const platform::Type* defaultEntityType = nullptr;

  LiveEntities entities;
  std::unordered_set<uint32_t> leaving;
  EntityPools pools;
  EntityArrivals arrivals{*this};
  EntitySync sync{*this};
  platform::Ref<Entity> currentEntity;
  platform::Ref<Entity> currentShowEntity;
  ClientIDs clientIDs;
  bool inSpace = false;
};
