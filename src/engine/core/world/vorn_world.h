#pragma once

#include <cstdint>
#include <string_view>

#include "engine/core/entity/entity_mgr.h"

// The world as game and scripts see it.
struct VornWorld {
  // Reads the entity definitions. Any thread; a failure raises.
  static void Init();

  // The entity that the client is attached to, or null.
  static platform::Ref<Entity> Player();
  static Entity* GetEntity(uint32_t id);
  static bool IsClientEntity(const Entity& entity) { return EntityMgr::IsClientEntity(entity); }

  static Entity& CreateEntity(std::string_view entityTypeName, const EntityMgr::AttrSet& attrSet);
  static Entity& CreateEntity(uint32_t entityId, std::string_view entityTypeName,
                              const EntityMgr::AttrSet& attrSet);
  static void DestroyEntity(uint32_t entityId);
  static void SynEntityAttr(Entity& entity, std::string_view attrName, const platform::Value& value);

  // Calls the server for the player. Without one, a warning.
  static void RpcCall(std::string_view funcname, const platform::List& args = {});

  static void RegisterUpdate(std::string_view name, platform::Action<> func);
  static void UnregisterUpdate(std::string_view name, const platform::Action<>& func);
  static void RegisterLateUpdate(std::string_view name, platform::Action<> func);
  static void UnregisterLateUpdate(std::string_view name, const platform::Action<>& func);
};
