#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/entity/entity_mgr.h"

// The world as game and scripts see it. Main thread only, but for `Init`.
struct VornWorld {
  // Reads the entity definitions, on any thread. Raises if that fails. Only then `EntityMgr` may be used.
  static void Init();

  // The entity that the client is attached to, or null.
  static platform::Ref<Entity> Player() { return EntityMgr::Instance().CurrentEntity(); }
  // These two are the registry's own lists: they change as entities come and go.
  static LiveEntities& Entities() { return EntityMgr::Instance().GetEntitys(); }
  static platform::LiveList<uint32_t>& EntityIDs() { return EntityMgr::Instance().GetEntityIDs(); }
  // Null if there is none.
  static Entity* GetEntity(uint32_t id) { return EntityMgr::Instance().GetEntity(id); }
  static bool IsClientEntity(const Entity& entity) { return EntityMgr::IsClientEntity(entity); }

  // Takes the next client id. Writes an error line each time, which means no error.
  static Entity& CreateEntity(std::string_view entityTypeName, const EntityMgr::AttrSet& attrSet);
  static Entity& CreateEntity(uint32_t entityId, std::string_view entityTypeName,
                              const EntityMgr::AttrSet& attrSet);
  static void DestroyEntity(uint32_t entityId) { EntityMgr::Instance().DestroyEntity(entityId); }
  static void SynEntityAttr(Entity& entity, std::string_view attrName, const platform::Value& value);

  // Calls the server for the player. Without a player it only logs a warning.
  static void RpcCall(std::string_view funcname, const platform::List& args = {});

  static void RegisterUpdate(std::string_view name, platform::Action<> func);
  static void UnregisterUpdate(std::string_view name, const platform::Action<>& func);
  static void RegisterLateUpdate(std::string_view name, platform::Action<> func);
  static void UnregisterLateUpdate(std::string_view name, const platform::Action<>& func);
};
