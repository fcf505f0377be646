#pragma once

#include <set>
#include <string>
#include <vector>

#include "scene/loading/dynamic_scenes.h"

// The scene in which the player stands, from the moment he comes until he leaves. What then is still on its
// way comes to nothing.
class SceneResource final : public platform::Object {
 public:
  // What is special about some scenes, by their names.
  struct Switches {
    std::set<std::string> SkipStaticBatchScenes;
    std::set<std::string> NoLowModelScenes;
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  // `values` are those of the scene's first visit, if it is cached.
  SceneResource(const SceneSetting& setting, const SceneSetting& values, bool isLowModel);

  // `finish` runs once all stands.
  void Load(const platform::Action<>& finish);
  void UnloadDynamicScenes();

  // Weak devices do without the static objects, but for the first.
  void SetHideAddStaticPrefabs(bool isHide);

  const SceneSetting values;

 private:
  void LoadEnvData(const platform::Action<>& callback);
  void TakeStaticPrefabs(const std::vector<platform::Ref<platform::SceneObject>>& found);
  void BatchStaticMeshes() const;

  const SceneSetting setting;
  const bool isLowModel;
  DynamicScenes dynamicScenes;
  std::vector<platform::Ref<platform::SceneObject>> staticPrefabs;
};
