#include "lua/api/register_types.h"

#include "lua/api/facade/lua_facade.h"
#include "lua/api/lua_preload_paths_builder.h"
#include "lua/api/server/server_proxy_facade.h"
#include "lua/api/vorn_world_facade.h"
#include "platform/script/binding.h"

namespace lua_api {
using namespace platform;

void RegisterTypes(TypeRegistry& types) {
  AddLuaFacade(types);
  AddVornWorld(types);
  AddServerProxyFacade(types);
  types.AddLiveList<std::string>("TextList");
  types.Add<LuaPreloadPathsBuilder>("LuaPreloadPathsBuilder")
      .Method("Clear", &LuaPreloadPathsBuilder::Clear)
      .Method("AddPath", &LuaPreloadPathsBuilder::AddPath)
      .Method("AddActorID", &LuaPreloadPathsBuilder::AddActorID)
      .Method("AddVisualFXID", &LuaPreloadPathsBuilder::AddVisualFXID)
      .Method("AddSkillID", &LuaPreloadPathsBuilder::AddSkillID)
      .Method("GetPaths", &LuaPreloadPathsBuilder::GetPaths);
}
}  // namespace lua_api
