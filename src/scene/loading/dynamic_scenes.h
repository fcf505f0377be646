#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/math/vector.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene.h"
#include "scene/loading/load_scene_setting.h"

// A part of a scene.
struct ZoneObjData {
  int32_t X = 0;  // its column, along x
  int32_t Y = 0;  // its row, along z
  std::string PrefabName;

  bool Loading = false;
  bool Loaded = false;
  platform::Ref<platform::SceneObject> Prefab = nullptr;
  platform::Ref<platform::Terrain> Terrain = nullptr;
  platform::Ref<platform::Scene> EngineScene = nullptr;
};

// All parts of a scene, row by row.
struct SceneData {
  static SceneData OneZone(std::string_view sceneName);
  // Null beyond its borders.
  ZoneObjData* Find(int32_t x, int32_t y);

  int32_t columns = 1;
  int32_t rows = 1;
  platform::Vector2 zoneSize;  // metres
  std::vector<ZoneObjData> Cells;
};

// The parts of a scene that stand around the player, from the moment he comes until he leaves.
class DynamicScenes final : public platform::Object {
 public:
  DynamicScenes(const SceneSetting& setting, bool isLowModel, SceneData sceneData);

  // `callback` runs once, in a later frame, when all is there that is near.
  void LoadScene(const platform::Action<>& callback);
  void UnloadScene();

  // The object of the first zone that is near, or null.
  platform::Ref<platform::SceneObject> GetCurPrefab() const;

 private:
  using Zones = std::vector<ZoneObjData*>;

  void CheckEachSecond();
  void UpdateAvatarZone();
  void ChangeMapZones(int32_t centerZoneX, int32_t centerZoneY);
  void UpdateSceneModel();
  void TakeEngineScenes(const Zones& zones, const std::vector<platform::Ref<platform::Scene>>& scenes);
  void LoadScenePrefab(const Zones& zones);
  void TakePrefabs(const Zones& zones, const std::vector<platform::Ref<platform::SceneObject>>& prefabs);
  void SetUp(ZoneObjData& zone) const;
  void LinkTerrains();
  platform::Ref<platform::Terrain> GetLoadedTerrain(int32_t x, int32_t y);
  static void Remove(ZoneObjData& zone);
  bool IsNear(const ZoneObjData& zone) const;

  const SceneSetting setting;
  const bool isLowModel;
  const bool hasEngineScenes;
  SceneData sceneData;

  Zones loadedZones;  // those in the load range, though some may still be on their way
  platform::Vector2 playerPos;
  platform::Vector2 zoneStart{0, 0}, zoneEnd{0, -10000};  // of the player's zone; at first he is in none
  float sinceCheck = 0;                                   // seconds
  platform::Action<> loadSceneFinished;
};
