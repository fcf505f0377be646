#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/data/ordered_map.h"
#include "platform/math/vector.h"
#include "platform/scene/scene.h"

// The scenes that stand beside the one of the player. Each is an engine scene with an object, which may hold
// volumes that tell of visitors, several views of which one is shown, and paths to fly along.
class AddtiveScenesMgr final : public platform::Object {
 public:
  using Names = std::vector<std::string>;
  using PathsByName = platform::OrderedMap<std::string, std::vector<platform::Vector3>>;

  AddtiveScenesMgr();

  // Loads these in place of those that stand. `callback` runs once the new scenes stand, at once if they
  // already do, and never if the next call comes first.
  void LoadAddtiveScenes(const Names& sceneNames, std::string_view targetScene,
                         const platform::Action<>& callback);
  void UnloadScenes();

  // Shows the views of that name, and no other.
  void SetDynamicView(std::string_view targetScene);
  const PathsByName& FlyPaths() const { return flyPaths; }

 private:
  using SceneObject = platform::SceneObject;
  template <class T> using Refs = std::vector<platform::Ref<T>>;

  struct Load final : platform::Object {
    Names sceneNames;
    std::string targetScene;
    platform::Action<> callback;
  };

  bool IsTheSameAddtiveScenes(const Names& sceneNames) const;
  void LoadObjects(const Refs<platform::Scene>& scenes);
  void Place(const Refs<SceneObject>& objects);
  void Furnish(SceneObject& object);

  std::unique_ptr<Load> loading;  // once it is gone, the pool destroys what still comes for it
  Names loadedSceneNames;
  Refs<platform::Scene> loadedScenes;  // null for a missing one
  Refs<SceneObject> loadedGos;         // likewise
  Refs<SceneObject> dynamicViews;      // each holds several
  PathsByName flyPaths;
};
