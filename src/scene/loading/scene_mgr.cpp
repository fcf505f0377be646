/*
 * Takes the player from one scene to the next over several frames. LoadSceneAsync clears the old
 * world, may pass through the empty container scene and free unused assets, then waits for the
 * load before it and builds the new SceneResource. needUnloadUnusedAssets carries the wish to free
 * assets from where a scene is dropped to the step that acts on it. A small cache remembers the
 * settings of visited scenes, and its size limit also decides whether the device has much memory.
 */
#include "scene/loading/scene_mgr.h"

#include <algorithm>
#include <utility>

#include "engine/core/entity/entity_mgr.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/engine_prop_utils.h"
#include "loader/screens/progress_bar.h"
#include "platform/assets/loading.h"
#include "platform/core/application.h"
#include "platform/core/waits.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
// A client that has not booted has no loading screen.
void ShowProgress(float progress) {
  if (const Ref<ProgressBar> screen = ProgressBar::Instance()) screen->UpdateProgress(progress, false);
}

int32_t CacheSizeOfDevice() {
  const EnginePropUtils& device = EnginePropUtils::Instance();
  const int32_t megabytes = device.SystemMemorySize;
  if (device.Platform == RuntimePlatform::IPhone) return 0;
  // The borders themselves belong to the lower step: 3000 gives 1, and 3001 gives 3. With 1, a
  // scene can be cached, yet HasMuchMemory is still false.
  return megabytes > 4000 ? 5 : megabytes > 3000 ? 3 : megabytes > 2500 ? 1 : 0;
}
}  // namespace

SceneMgr::SceneMgr() : CanCacheSceneMax(CacheSizeOfDevice()) {
  LoggerHelper::Info("SystemInfo.systemMemorySize:{0} SceneMgr._canCacheSceneMax:{1}",
                     EnginePropUtils::Instance().SystemMemorySize, CanCacheSceneMax);
}

void SceneMgr::LoadScene(const SceneSetting& loadSceneSetting, const Action<>& loaded) {
  // The handle passed in is that of the load before, since the argument is read before the new
  // handle is stored. So the loads form a chain in which each can wait for its forerunner.
  latestLoad = foundation::DriverHost::Start(LoadSceneAsync(loadSceneSetting, loaded, latestLoad));
}

Routine<> SceneMgr::LoadSceneAsync(SceneSetting setting, Action<> loaded, RoutineHandle earlier) {
  const bool clearsMemory = setting.clearSceneMemory;
  co_await ClearSceneOnResRelease(setting.destroyOldSceneObject, clearsMemory);
  if (setting.resetAllScenes && clearsMemory) co_await LoadSceneOnResReady(setting.updateProgress);
  if (std::exchange(needUnloadUnusedAssets, false) && clearsMemory) {
    const auto unloading = Application::UnloadUnusedAssets();
    co_await Done(unloading);
  }

  co_await earlier;  // else that may clear the world later, or end in its own scene
  if (setting.updateProgress) ShowProgress(1);
  // A mistake in one script must not leave the player between two scenes.
  RunLogged("entities that enter a scene", [] { EntityMgr::Instance().OnEnterScene(); });
  // This may run after the routine has ended, so it holds copies and reaches the manager through
  // Instance().
  const auto finish = [clearsMemory, loaded] {
    if (clearsMemory && Instance().HasMuchMemory()) ObjectPool::Instance().OnAfterEnterScene();
    loaded();
  };
  if (!setting.destroyOldSceneObject) {
    finish();
    co_return;
  }
  // Say B clears the world while A still waits: A then builds its scene, B goes on after A and
  // removes A's scene here.
  DestroySceneResource();  // another load may have run beside this one
  CreateSceneResources(setting, Action<>::Unowned(finish));
}

Routine<> SceneMgr::ClearSceneOnResRelease(bool destroysScene, bool clearsMemory) {
  EntityMgr::Instance().DestroyAllOtherEntities();
  if (destroysScene) DestroySceneResource();
  if (!clearsMemory || HasMuchMemory()) co_return;
  co_await NextFrame();
  ObjectPool::Instance().OnBeforeEnterScene();
}

// All that does not persist goes here.
Routine<> SceneMgr::LoadSceneOnResReady(bool updatesProgress) {
  if (updatesProgress) ShowProgress(0.9f);
  const auto loading = Scenes::Load(CONTAINER_SCENE, SceneLoad::Single);
  co_await Done(loading);
  RunLogged("the scene between two others", [&] { loading->GetResult(); });
}

void SceneMgr::DestroySceneResource() {
  if (!sceneResource) return;
  if (sceneResource->values.canCache) {
    CacheSceneResource(sceneResource->values);
  } else {
    needUnloadUnusedAssets = true;
  }
  sceneResource->UnloadDynamicScenes();
  Retire(std::move(sceneResource));
}

void SceneMgr::CacheSceneResource(const SceneSetting& values) {
  if (CanCacheSceneMax <= 0) {
    needUnloadUnusedAssets = true;
    return;
  }
  // A scene that is already known keeps its first values and its place in the order, so another
  // visit does not make it younger.
  if (sceneResourceCache.Contains(values.sceneName)) return;
  while (std::cmp_greater_equal(sceneResourceCache.Count(), CanCacheSceneMax)) {
    // A copy of the name, since Remove ends the entry that holds it. With a limit of 3 and 3
    // entries, one goes and the new one makes 3 again.
    const std::string oldest = sceneResourceCache.begin()->first;
    sceneResourceCache.Remove(oldest);
    needUnloadUnusedAssets = true;
  }
  sceneResourceCache.Add(values.sceneName, values);
}

void SceneMgr::CreateSceneResources(const SceneSetting& loadSceneSetting, const Action<>& finish) {
  if (sceneResource) {
    LoggerHelper::Error("CreateSceneResources!!{0}", sceneResource->values.sceneName);
    Retire(std::move(sceneResource));
    needUnloadUnusedAssets = true;
  }
  const SceneSetting* cached = sceneResourceCache.Find(loadSceneSetting.sceneName);
  sceneResource =
      std::make_unique<SceneResource>(loadSceneSetting, cached ? *cached : loadSceneSetting, isLowModel);
  sceneResource->Load(finish);
}

void SceneMgr::LeaveScene() { EntityMgr::Instance().OnLeaveScene(); }

void SceneMgr::SetHideAddStaticPrefabs(bool isHide) {
  // Stored even when no scene stands: the next one is made with it, and static objects that arrive
  // later ask for it through IsLowModel.
  isLowModel = isHide;
  if (sceneResource) sceneResource->SetHideAddStaticPrefabs(isHide);
}

void SceneMgr::PreloadScene(const SceneSetting& loadSceneSetting, const Action<>& loaded) {
  if (!HasMuchMemory()) return loaded();
  const ObjectPool::Paths names = loadSceneSetting.GetAllResourceName(isLowModel);
  const ObjectPool::Paths mapped = ObjectPool::Instance().GetResMappings(names);
  // A single name with an empty mapping is enough for nothing to be preloaded.
  const bool isMissing = std::ranges::any_of(mapped, &std::string::empty);
  if (isMissing) return loaded();
  ObjectPool::Instance().PreloadAsset(names, loaded);
}
