#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"

// How to enter a scene, and the names of its assets. Without a name every switch is off.
struct SceneSetting {
  using Paths = std::vector<std::string>;

  struct Defaults {
    int32_t SCENE_TIME_DEFAULT = 0;
  };
  static Defaults& Shared() { return platform::Singleton<Defaults>(); }

  SceneSetting() = default;
  explicit SceneSetting(std::string_view name);

  // The path of a file of the scene. All assets of an engine scene have a plainer form for weak devices, in a
  // folder of its own.
  std::string GetResourceName(std::string_view file, bool isLowModel = false) const;
  Paths GetStaticPrefabResourceName(bool isLowModel) const;
  // None for an engine scene, which brings its own light maps, unless it comes in its plainer form.
  Paths GetLightMapResourceName(bool isLowModel) const;
  Paths GetAllResourceName(bool isLowModel) const;
  std::string ToString() const;

  std::string sceneName;
  int32_t sceneTime = 0;
  bool updateProgress = false;         // the loading screen moves
  bool destroyOldSceneObject = false;  // what stands goes, and this scene is built
  bool clearSceneMemory = false;
  bool canCache = false;
  Paths addtiveSceneNames;      // only carried along
  bool resetAllScenes = false;  // through the empty container scene
  bool useEngine = false;       // an engine scene comes with the object
  std::string skybox;           // a material
  Paths staticPrefabs;
  platform::OrderedMap<std::string, bool> prefabsData;  // only carried along
  platform::OrderedMap<int32_t, Paths> lightmapPaths;   // those under 0 count
  std::string lightProbesName;                          // only carried along
};

// The setting as scripts know it. Whoever loads the scene takes a copy.
class LoadSceneSetting final : public platform::Object, public SceneSetting {
 public:
  using SceneSetting::SceneSetting;
};
