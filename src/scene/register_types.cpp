#include "scene/register_types.h"

#include <optional>
#include <string>
#include <utility>

#include "platform/script/binding.h"
#include "scene/additive/scene_triggers.h"
#include "scene/loading/scene_mgr.h"

namespace scene {
namespace {
using platform::Action;

// Scripts may write nil for none.
template <class T>
void AddOptional(platform::Rows<LoadSceneSetting>& rows, std::string_view name, T SceneSetting::*field) {
  const auto get = [field](const LoadSceneSetting& setting) -> const T& { return setting.*field; };
  const auto set = [field](LoadSceneSetting& setting, std::optional<T> value) {
    setting.*field = std::move(value).value_or(T());
  };
  rows.Property(name, get, set);
}

// Takes a copy of what the scripts have filled in.
template <void (SceneMgr::*Load)(const SceneSetting&, const Action<>&)>
void LoadBy(SceneMgr& scenes, const LoadSceneSetting& setting, Action<> finished) {
  (scenes.*Load)(setting, finished);
}
}  // namespace

void RegisterTypes(platform::TypeRegistry& types) {
  platform::Rows<LoadSceneSetting> settings =
      types.Add<LoadSceneSetting, platform::Object>("LoadSceneSetting");
  settings.Constructor<>()
      .Constructor<std::string>()
      .Field("SCENE_TIME_DEFAULT", &SceneSetting::Defaults::SCENE_TIME_DEFAULT, SceneSetting::Shared)
      .Field("sceneName", &LoadSceneSetting::sceneName)
      .Field("sceneTime", &LoadSceneSetting::sceneTime)
      .Field("updateProgress", &LoadSceneSetting::updateProgress)
      .Field("destroyOldSceneObject", &LoadSceneSetting::destroyOldSceneObject)
      .Field("clearSceneMemory", &LoadSceneSetting::clearSceneMemory)
      .Field("canCache", &LoadSceneSetting::canCache)
      .Field("resetAllScenes", &LoadSceneSetting::resetAllScenes)
      .Field("useEngine", &LoadSceneSetting::useEngine)
      .Method("GetLightMapResourceName", &LoadSceneSetting::GetLightMapResourceName)
      .Method("GetStaticPrefabResourceName", &LoadSceneSetting::GetStaticPrefabResourceName)
      .Method("GetAllResourceName", &LoadSceneSetting::GetAllResourceName)
      .Method("ToString", &LoadSceneSetting::ToString);
  AddOptional(settings, "addtiveSceneNames", &SceneSetting::addtiveSceneNames);
  AddOptional(settings, "skybox", &SceneSetting::skybox);
  AddOptional(settings, "staticPrefabs", &SceneSetting::staticPrefabs);
  AddOptional(settings, "prefabsData", &SceneSetting::prefabsData);
  AddOptional(settings, "lightmapPaths", &SceneSetting::lightmapPaths);
  AddOptional(settings, "lightProbesName", &SceneSetting::lightProbesName);

  types.Add<SceneMgr, platform::Object>("SceneMgr")
      .Property("Instance", &SceneMgr::Instance)
      .Field("CanCacheSceneMax", &SceneMgr::CanCacheSceneMax, SceneMgr::Instance)
      .Field("EMPTH_SCENE", &SceneMgr::EMPTH_SCENE, SceneMgr::Instance)
      .Field("CONTAINER_SCENE", &SceneMgr::CONTAINER_SCENE, SceneMgr::Instance)
      .Field("defaultAmbientLight", &SceneMgr::defaultAmbientLight, SceneMgr::Instance)
      .Method("LoadScene", LoadBy<&SceneMgr::LoadScene>)
      .Method("PreloadScene", LoadBy<&SceneMgr::PreloadScene>)
      .Method("CreateSceneResources", LoadBy<&SceneMgr::CreateSceneResources>)
      .Method("LeaveScene", &SceneMgr::LeaveScene)
      .Method("SetHideAddStaticPrefabs", &SceneMgr::SetHideAddStaticPrefabs);

  types.Add<SceneWaitingArea, platform::Component>("SceneWaitingArea");
  types.Add<DynamicViewController, platform::Component>("DynamicViewController");
}
}  // namespace scene
