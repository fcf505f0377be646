#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "foundation/text/a10001.h"
#include "platform/core/delegate.h"
#include "platform/core/routine.h"
#include "platform/core/routine_scheduler.h"
#include "platform/core/singleton.h"
#include "platform/math/color.h"
#include "scene/additive/addtive_scenes_mgr.h"
#include "scene/loading/load_scene_setting.h"
#include "scene/loading/scene_resource.h"

// Changes the scene in which the player stands.
class SceneMgr final : public platform::Object {
 public:
  static SceneMgr& Instance() { return platform::Singleton<SceneMgr>(); }
  SceneMgr();

  // Over several frames. `loaded` runs once the scene stands, unless the next one has taken its place by
  // then.
  void LoadScene(const SceneSetting& loadSceneSetting, const platform::Action<>& loaded);
  // Loads only the scene's assets, and only on a device with enough memory. `loaded` always runs.
  void PreloadScene(const SceneSetting& loadSceneSetting, const platform::Action<>& loaded);
  // Tells all entities.
  void LeaveScene();
  // The part of a load that puts the new scene's objects into the world. What stands there stays.
  void CreateSceneResources(const SceneSetting& loadSceneSetting, const platform::Action<>& finish);
  // For weak devices: hides the lesser static objects of this scene, and loads the next ones in their plainer
  // form.
  void SetHideAddStaticPrefabs(bool isHide);
  bool IsLowModel() const { return isLowModel; }  // as last told to `SetHideAddStaticPrefabs`

  // For more than one cached scene there must be so much memory that assets are also preloaded, and static
  // meshes batched.
  bool HasMuchMemory() const { return CanCacheSceneMax > 1; }

  std::string EMPTH_SCENE = a10001::GetString(11230);
  std::string CONTAINER_SCENE = a10001::GetString(11231);  // the empty scene between two others
  int32_t CanCacheSceneMax;
  platform::Color defaultAmbientLight{0.3f, 0.3f, 0.3f, 1};
  AddtiveScenesMgr addtiveScenesMgr;

 private:
  platform::Routine<> LoadSceneAsync(SceneSetting setting, platform::Action<> loaded,
                                     platform::RoutineHandle earlier);
  platform::Routine<> ClearSceneOnResRelease(bool destroysScene, bool clearsMemory);
  platform::Routine<> LoadSceneOnResReady(bool updatesProgress);
  void DestroySceneResource();
  void CacheSceneResource(const SceneSetting& values);

  std::unique_ptr<SceneResource> sceneResource;  // null between two scenes
  // What the settings of cached scenes said at their first visits. The oldest goes first.
  platform::OrderedMap<std::string, SceneSetting> sceneResourceCache;
  platform::RoutineHandle latestLoad;
  bool needUnloadUnusedAssets = false;
  bool isLowModel = false;
};
