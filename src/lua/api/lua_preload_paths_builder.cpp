#include "lua/api/lua_preload_paths_builder.h"

#include "act/system/act_system_adapter.h"
#include "combat/data/act_resource.h"
#include "platform/core/singleton.h"

LuaPreloadPathsBuilder::Paths& LuaPreloadPathsBuilder::GetPaths() { return platform::Singleton<Paths>(); }

void LuaPreloadPathsBuilder::AddActorID(int32_t actorID) {
  AddPath(ACTSystemAdapter::GetActorModelPath(actorID));
}

void LuaPreloadPathsBuilder::AddVisualFXID(int32_t vfxId) {
  AddPath(ACTSystemAdapter::GetVisualFXPath(vfxId));
}

void LuaPreloadPathsBuilder::AddSkillID(int32_t skillId) {
  for (const std::string& path : ACTResource::GetSkillResourcePaths(skillId)) AddPath(path);
}
