#include "scene/register_types.h"

#include "platform/script/binding.h"
#include "scene/additive/scene_triggers.h"
#include "scene/loading/scene_mgr.h"

namespace scene {
namespace {
using platform::Action;

// Takes a copy of what the scripts have filled in.
template <void (SceneMgr::*Load)(const SceneSetting&, const Action<>&)>
void LoadBy(SceneMgr& scenes, const LoadSceneSetting& setting, Action<> finished) {
  (scenes.*Load)(setting, finished);
}
}  // namespace

void RegisterTypes(platform::TypeRegistry& types) {
  types.Add<LoadSceneSetting, platform::Object>("LoadSceneSetting")
      .Constructor<>()
      .Constructor<std::string>()
      .Field("SCENE_TIME_DEFAULT", &SceneSetting::Defaults::SCENE_TIME_DEFAULT, SceneSetting::Shared)
      .Field("sceneName", &LoadSceneSetting::sceneName)
      .Field("sceneTime", &LoadSceneSetting::sceneTime)
      .Field("updateProgress", &LoadSceneSetting::updateProgress)
      .Field("destroyOldSceneObject", &LoadSceneSetting::destroyOldSceneObject)
      .Field("clearSceneMemory", &LoadSceneSetting::clearSceneMemory)
      .Field("canCache", &LoadSceneSetting::canCache)
      .Field("addtiveSceneNames", &LoadSceneSetting::addtiveSceneNames)
      .Field("resetAllScenes", &LoadSceneSetting::resetAllScenes)
      .Field("useEngine", &LoadSceneSetting::useEngine)
      .Field("skybox", &LoadSceneSetting::skybox)
      .Field("staticPrefabs", &LoadSceneSetting::staticPrefabs)
      .Field("prefabsData", &LoadSceneSetting::prefabsData)
      .Field("lightmapPaths", &LoadSceneSetting::lightmapPaths)
      .Field("lightProbesName", &LoadSceneSetting::lightProbesName)
      .Method("GetLightMapResourceName", &LoadSceneSetting::GetLightMapResourceName)
      .Method("GetStaticPrefabResourceName", &LoadSceneSetting::GetStaticPrefabResourceName)
      .Method("GetAllResourceName", &LoadSceneSetting::GetAllResourceName)
      .Method("ToString", &LoadSceneSetting::ToString);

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
