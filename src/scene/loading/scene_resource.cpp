/*
 * Builds one scene and takes it down again. Load brings the zones first; then LoadEnvData asks for
 * the static objects, the sky and the light maps. The static objects are hidden and batched when
 * they come. The finish callback waits for them too, unless loading may be delayed, in which case
 * it runs once they have been asked for.
 */
#include "scene/loading/scene_resource.h"

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/core/clock.h"
#include "platform/render/static_batch.h"
#include "resource/delay/delayed_config.h"
#include "resource/pool/object_pool.h"
#include "scene/loading/scene_look_loader.h"
#include "scene/loading/scene_mgr.h"

using namespace platform;

namespace {
struct BatchNames : foundation::Names<BatchNames> {
  const std::string Static = Text(11241);
};

// Whatever the listener does, the load goes on.
void Tell(const Action<>& callback) {
  try {
    callback();
  } catch (const std::exception& error) {
    LoggerHelper::Except(error);
  }
}

// An object that is to be batched keeps its meshes below a child, some of them apart.
void StaticBatching(const Ref<SceneObject>& object) {
  if (!object) return;
  object->isStatic = true;
  const Ref<SceneObject> meshes = object->FindChild("Mesh");
  if (!meshes) return;
  const Ref<SceneObject> chosen = meshes->FindChild(BatchNames::Instance().Static);
  CombineStaticMeshes(chosen ? *chosen : *meshes);
}
}  // namespace

SceneResource::SceneResource(const SceneSetting& setting, const SceneSetting& values, bool isLowModel)
    : values(values),
      setting(setting),
      isLowModel(isLowModel),
      dynamicScenes(setting, isLowModel, SceneData::OneZone(setting.sceneName)) {}

void SceneResource::Load(const Action<>& finish) {
  const auto goOn = [this, finish, sinceStart = Stopwatch::StartNew()] {
    LoggerHelper::Info("LoadScene time: {0}:{1}", setting.sceneName, sinceStart.ElapsedMs());
    const bool isDelayed = DelayedConfig::Instance().CanDelayLoading();
    // When loading is delayed, an empty callback goes in here, so that finish does not run a
    // second time once the static objects come.
    LoadEnvData(isDelayed ? Action<>() : finish);
    if (isDelayed) Tell(finish);
  };
  dynamicScenes.LoadScene(Action<>::Of(Ref<const Object>(*this), goOn));
}

void SceneResource::UnloadDynamicScenes() {
  SceneLookLoader::Instance().LeaveScene();
  dynamicScenes.UnloadScene();
  for (const Ref<SceneObject>& object : staticPrefabs) Destroy(object);
}

void SceneResource::SetHideAddStaticPrefabs(bool isHide) {
  if (isHide && Shared().NoLowModelScenes.contains(setting.sceneName)) return;
  for (size_t i = 1; i < staticPrefabs.size(); ++i) {
    if (staticPrefabs[i]) staticPrefabs[i]->SetActive(!isHide);
  }
}

// The callback may leave the scene, so it comes last.
void SceneResource::LoadEnvData(const Action<>& callback) {
  const SceneSetting::Paths paths = setting.GetStaticPrefabResourceName(isLowModel);
  const auto take = [this, callback](const std::vector<Ref<SceneObject>>& found) {
    TakeStaticPrefabs(found);
    Tell(callback);
  };
  if (!paths.empty())
    ObjectPool::Instance().GetGameObjects(paths,
                                          ObjectPool::GameObjectsAction::Of(Ref<const Object>(*this), take));

  SceneLookLoader& look = SceneLookLoader::Instance();
  look.ShowSky(setting.skybox);
  // The values of the first visit, if the scene is cached, decide whether there are light maps at
  // all; the setting of this visit decides which.
  const bool hasLightmaps = !values.GetLightMapResourceName(isLowModel).empty();
  look.ShowLightmaps(hasLightmaps ? setting.GetLightMapResourceName(isLowModel) : SceneSetting::Paths());
  // Without static objects there is no answer that could run the callback, so it runs here, after
  // the sky and the light maps were asked for.
  if (paths.empty()) Tell(callback);
}

void SceneResource::TakeStaticPrefabs(const std::vector<Ref<SceneObject>>& found) {
  // Objects that did not come are dropped, so index 0 is the first that came: of null, A and B, A
  // stays in sight and B can be hidden.
  std::ranges::copy_if(found, std::back_inserter(staticPrefabs),
                       [](const auto& object) { return bool(object); });
  // The manager's present value counts here, as isLowModel dates from when this scene was made and
  // may have been overtaken since.
  SetHideAddStaticPrefabs(SceneMgr::Instance().IsLowModel());
  BatchStaticMeshes();
}

void SceneResource::BatchStaticMeshes() const {
  const bool isSkipped = Shared().SkipStaticBatchScenes.contains(setting.sceneName);
  // The test for an empty list also guards the access to the first element below.
  if (!SceneMgr::Instance().HasMuchMemory() || staticPrefabs.empty() || isSkipped) return;
  StaticBatching(dynamicScenes.GetCurPrefab());
  StaticBatching(staticPrefabs[0]);
}
