#include <fmt/format.h>

#include "act/system/act_runtime_data.h"
#include "combat/data/act_resource.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/text/text_utils.h"
#include "foundation/time/timer_heap.h"
#include "lua/api/facade/lua_facade.h"
#include "lua/api/hooks.h"
#include "lua/api/lua_preload_paths_builder.h"
#include "platform/script/binding.h"
#include "resource/delay/delayed_config.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/object_pool.h"
#include "scene/preload/preload_manager.h"

namespace lua_api {
namespace {
using namespace platform;
using Paths = ObjectPool::Paths;

void PreloadAsset(const Paths& paths, const ScriptCallback& luafunc) {
  ObjectPool::Instance().PreloadAsset(paths, luafunc);
}

void PreloadAssetFromBuilder(const ScriptCallback& luafunc) {
  PreloadAsset(LuaPreloadPathsBuilder::GetPaths().items, luafunc);
}

void PreloadAssetInBackgroundFromBuilder(uint32_t priority) {
  PreloadManager::GetInstance().AddBackgroundPreloadPaths(priority, LuaPreloadPathsBuilder::GetPaths().items);
}

void PreloadSkillAssets(int32_t skillID, const ScriptCallback& luafunc) {
  PreloadAsset(ACTResource::GetSkillResourcePaths(skillID), luafunc);
}

void PreloadEquipAssets(int32_t vocation, std::string_view equipInfo, const ScriptCallback& luafunc) {
  PreloadAsset(ACTResource::GetEquipResourcePaths(vocation, equipInfo), luafunc);
}

// Null, with an error line, for an id without a record.
std::shared_ptr<const ACTDataActor> FindActor(int32_t actorID) {
  std::shared_ptr<const ACTDataActor> actor = ACTRunTimeData::GetActorData(actorID);
  if (!actor) LoggerHelper::Error("LoadActor数据配置错误 actorID = {0}", actorID);
  return actor;
}

void PreloadActor(int32_t actorID, const ScriptCallback& luafunc) {
  const std::shared_ptr<const ACTDataActor> actor = FindActor(actorID);
  if (!actor) return CallLuaFunction(luafunc.luafunc);
  PreloadAsset({ResourceMappingManager::GetInstance().GetResMapping(actor->GetModelAssetPath())}, luafunc);
}

std::string GetResourceDepandence(int32_t actorID) {
  const std::shared_ptr<const ACTDataActor> actor = FindActor(actorID);
  if (!actor) return {};
  const Paths bundles = AssetManifest::Instance().GetDependAssetPhysicalPathList(actor->GetModelAssetPath());
  return fmt::format("{}", fmt::join(bundles, ","));
}

struct AssetNames : foundation::Names<AssetNames> {
  const std::string PrefabSuffix = Text(1);
};

constexpr uint32_t ShowMs = 5000;

void ShowForAWhile(std::string_view path) {
  const auto show = [path = std::string(path)](Ref<SceneObject> object) {
    EngineLog::Info("Loaded: " + path);
    TimerHeap::AddTimer(ShowMs, 0, Action<>::Unowned([object] { Destroy(object); }));
  };
  ObjectPool::Instance().GetGameObject(path, ObjectPool::GameObjectAction::Unowned(show));
}

// For developers: shows all assets with the word, in small letters, in their paths, one after the other.
void TestAllResourcesName(std::string_view keyWord) {
  const Paths paths = AssetManifest::Instance().GetAssetPaths();
  EngineLog::Info(std::to_string(paths.size()));

  std::string plan;
  uint32_t start = 0;
  for (const std::string& path : paths) {
    const bool isPrefab = path.ends_with(AssetNames::Instance().PrefabSuffix);
    if (!isPrefab || foundation::LowerCased(path).find(keyWord) == path.npos) continue;
    plan += fmt::format("{} {}\n", start, path);
    TimerHeap::AddTimer(start, 0, Action<std::string_view>::Of<&ShowForAWhile>(), path);
    start += ShowMs;
  }
  EngineLog::Info(plan);
}
}  // namespace

void AddAssets(FacadeRows& rows) {
  rows.Method("GetGameObject", ToService<&ObjectPool::GetGameObject>)
      .Method("GetGameObjects", ToService<&ObjectPool::GetGameObjects>)
      .Method("PreloadAsset", &PreloadAsset)
      .Method("PreloadAssetFromBuilder", &PreloadAssetFromBuilder)
      .Method("PreloadAssetInBackground", ToService<&PreloadManager::AddBackgroundPreloadPaths>)
      .Method("PreloadAssetInBackgroundFromBuilder", &PreloadAssetInBackgroundFromBuilder)
      .Method("ClearPreloadInBackground", ToService<&PreloadManager::ClearPreloadInBackground>)
      .Method("PreloadActor", &PreloadActor)
      .Method("PreloadSkillAssets", &PreloadSkillAssets)
      .Method("PreloadEquipAssets", &PreloadEquipAssets)
      .Method("PreloadNeededResourcesEx", [] { PreloadNeededResourcesEx(); })
      .Method("SetLoadAsync", ToService<&ObjectPool::SetIsAsync>)
      .Method("SetCanDelayLoading", ToService<&DelayedConfig::SetCanDelayLoading>)
      .Method("GetCanDelayLoading", ToService<&DelayedConfig::CanDelayLoading>)
      .Method("GetResourceDepandence", &GetResourceDepandence)
      .Method("TestAllResourcesName", &TestAllResourcesName);
}
}  // namespace lua_api
