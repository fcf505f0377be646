/*
 * Registers with the script type registry the names under which scripts reach the world, its
 * entity map and a list of 32-bit ids. A script name need not equal the C++ one.
 */
#include "lua/api/vorn_world_facade.h"

#include "engine/core/world/vorn_world.h"
#include "platform/script/binding.h"

namespace lua_api {
using namespace platform;

void AddVornWorld(TypeRegistry& types) {
  using World = VornWorld;
  types.AddLiveList<uint32_t>("EntityIDList");
  // Scripts call ToTable, but it is GetAll that runs.
  types.Add<LiveEntities, Object>("EntityMap")
      .Property("Count", &LiveEntities::Count)
      .Method("ContainsKey", &LiveEntities::ContainsKey)
      .Method("GetItem", &LiveEntities::GetItem)
      .Method("ToTable", &LiveEntities::GetAll);
  // Both overloads of CreateEntity share one script name. The address of an overloaded function is
  // ambiguous by itself, so each cast names the signature it wants: one begins with the text, the
  // other with a uint32_t before it.
  types.Add<World>("VornWorld")
      .Method("Init", &World::Init)
      .Property("Player", &World::Player)
      .Property("Entities", &World::Entities)
      .Property("EntityIDs", &World::EntityIDs)
      .Method("GetEntity", &World::GetEntity)
      .Method("IsClientEntity", &World::IsClientEntity)
      .Method("CreateEntity",
              static_cast<Entity& (*)(std::string_view, const EntityMgr::AttrSet&)>(&World::CreateEntity))
      .Method("CreateEntity", static_cast<Entity& (*)(uint32_t, std::string_view, const EntityMgr::AttrSet&)>(
                                  &World::CreateEntity))
      .Method("DestroyEntity", &World::DestroyEntity)
      .Method("SynEntityAttr", &World::SynEntityAttr)
      .Method("RpcCall", &World::RpcCall, List())
      .Method("UnregisterUpdate", &World::UnregisterUpdate)
      .Method("RegisterLateUpdate", &World::RegisterLateUpdate)
      .Method("UnregisterLateUpdate", &World::UnregisterLateUpdate);
}
}  // namespace lua_api
