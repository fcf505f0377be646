/*
 * Keeps the zones around the player loaded and lets go of the others. A check each second finds
 * the player's zone; when that changes, the list of wanted zones is made anew, far ones are
 * removed and missing ones requested. A request fetches engine scenes first, if the setting has
 * them, and then the objects. The flags Loading and Loaded of each zone keep these steps apart,
 * since answers may come after the player has moved on.
 */
#include "scene/loading/dynamic_scenes.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/world/vorn_world.h"
#include "foundation/files/io_utils.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "loader/screens/progress_bar.h"
#include "resource/pool/object_pool.h"
#include "scene/loading/fading_floor.h"

using namespace platform;

namespace {
struct ZoneNames : foundation::Names<ZoneNames> {
  const std::string UpdateName = Text(11246);
};

constexpr float CheckInterval = 1;  // seconds
constexpr int32_t LoadRange = 1;    // zones in each direction

// The index of the zone at that place, or just beyond the grid.
int32_t IndexAt(float place, float zoneSize, int32_t count) {
  // With zones of 100 and a count of 4, the place 250 gives 2, -930 gives -1 and 990 gives 4.
  // Limiting the value before the cast keeps it in the range of the integer, however far away the
  // place is.
  return static_cast<int32_t>(
      std::fmin(std::fmax(std::floor(place / zoneSize), -1.0f), static_cast<float>(count)));
}
}  // namespace

// One zone this wide gives the player the index 0, or -1 at negative places. Either way the zone 0
// lies within the load range, so it stays loaded.
SceneData SceneData::OneZone(std::string_view sceneName) {
  constexpr float WiderThanAnyScene = 10000;  // metres
  return {.zoneSize = {WiderThanAnyScene, WiderThanAnyScene},
          .Cells = {{.PrefabName = fmt::format("{}.prefab", sceneName)}}};
}

ZoneObjData* SceneData::Find(int32_t x, int32_t y) {
  // Cells holds row after row: with 4 columns, x 2 and y 1 are the cell 6. Both indices are
  // checked, as x 4 would otherwise land in the next row.
  return x < 0 || x >= columns || y < 0 || y >= rows ? nullptr : &Cells[y * columns + x];
}

DynamicScenes::DynamicScenes(const SceneSetting& setting, bool isLowModel, SceneData sceneData)
    : setting(setting),
      isLowModel(isLowModel),
      hasEngineScenes(setting.useEngine && !isLowModel),
      sceneData(std::move(sceneData)) {}

void DynamicScenes::LoadScene(const Action<>& callback) {
  loadSceneFinished = callback;
  VornWorld::RegisterLateUpdate(ZoneNames::Instance().UpdateName,
                                Action<>::Of<&DynamicScenes::CheckEachSecond>(this));
  // The first check is made at once instead of a second later.
  UpdateAvatarZone();
}

// From now on no answer and no frame reaches this object.
void DynamicScenes::UnloadScene() {
  // Must come first, since an answer that arrived during the clean-up would fill the zones again.
  SetAlive(false);
  const Ref<ProgressBar> loadingScreen = ProgressBar::Instance();  // somebody may have hung it in the scene
  if (loadingScreen && loadingScreen->prefab) loadingScreen->prefab->Persist();
  std::ranges::for_each(sceneData.Cells, Remove);
}

Ref<SceneObject> DynamicScenes::GetCurPrefab() const {
  // The first zone of the list, which for a scene of one zone is the whole scene. It is null as
  // long as the object hasn't come.
  return loadedZones.empty() ? nullptr : loadedZones[0]->Prefab;
}

void DynamicScenes::CheckEachSecond() {
  sinceCheck += EnginePropUtils::Instance().deltaTime;
  if (sinceCheck <= CheckInterval) return;
  sinceCheck = 0;
  UpdateAvatarZone();
}

void DynamicScenes::UpdateAvatarZone() {
  // Without a player the last known place is used.
  if (const Ref<Entity> player = VornWorld::Player()) playerPos = {player->position.x, player->position.z};
  // Compares with the bounds of the zone found last. For the zone from 200 to 300 both borders
  // count as inside, so standing right on one doesn't switch back and forth.
  const bool isInZone = zoneStart.x <= playerPos.x && playerPos.x <= zoneEnd.x &&
                        zoneStart.y <= playerPos.y && playerPos.y <= zoneEnd.y;
  if (isInZone) return;
  const Vector2 size = sceneData.zoneSize;
  const int32_t x = IndexAt(playerPos.x, size.x, sceneData.columns);
  const int32_t y = IndexAt(playerPos.y, size.y, sceneData.rows);
  // Beyond the grid the index is limited, so these bounds may not hold the player. Each check then
  // runs through to ChangeMapZones, which finds the same zones and asks for nothing new.
  zoneStart = {static_cast<float>(x) * size.x, static_cast<float>(y) * size.y};
  zoneEnd = zoneStart + size;
  ChangeMapZones(x, y);
}

void DynamicScenes::ChangeMapZones(int32_t centerZoneX, int32_t centerZoneY) {
  // The new list must be complete before the old zones are gone through, because IsNear looks at
  // it.
  const Zones before = std::exchange(loadedZones, {});
  for (int32_t y = centerZoneY - LoadRange; y <= centerZoneY + LoadRange; ++y) {
    for (int32_t x = centerZoneX - LoadRange; x <= centerZoneX + LoadRange; ++x) {
      // Places outside the grid are left out: in a corner 4 of the 9 zones remain.
      if (ZoneObjData* zone = sceneData.Find(x, y)) loadedZones.push_back(zone);
    }
  }
  for (ZoneObjData* zone : before) {
    // A zone that is still loading is passed over, as its object isn't here yet. TakePrefabs
    // removes it when it comes.
    if (zone->Loaded && !IsNear(*zone)) Remove(*zone);
  }
  UpdateSceneModel();
}

void DynamicScenes::UpdateSceneModel() {
  Zones missing;
  ObjectPool::Paths scenes;
  for (ZoneObjData* zone : loadedZones) {
    if (zone->Loading || zone->Loaded) continue;
    // Set before the request, so that a check made while it is under way doesn't ask for the zone
    // twice.
    zone->Loading = true;
    missing.push_back(zone);
    // The engine scene lies beside the object under the same name: "Town.prefab" leads to
    // "Town.engine".
    scenes.push_back(
        setting.GetResourceName(IOUtils::GetFilePathWithoutExtention(zone->PrefabName) + ".engine"));
  }
  if (missing.empty()) return;
  if (!hasEngineScenes) return LoadScenePrefab(missing);
  // The list is copied into the action, as the local one is gone when the answer comes. It points
  // into Cells, which therefore must not be resized while a request is open.
  const auto take = [this, missing](const std::vector<Ref<Scene>>& found) {
    TakeEngineScenes(missing, found);
  };
  ObjectPool::Instance().GetScenes(scenes, AssetAnswers<Scene>::Of(Ref<const Object>(*this), take));
}

// New objects belong to the active scene, so that must be none that goes while the player walks.
void DynamicScenes::TakeEngineScenes(const Zones& zones, const std::vector<Ref<Scene>>& scenes) {
  // Scenes are matched to zones by index, in the order in which they were asked for.
  for (size_t i = 0; i < zones.size(); ++i) zones[i]->EngineScene = scenes[i];
  const bool isWhole = sceneData.Cells.size() == 1;
  // With several zones none is made active, as any of them may be removed on the way.
  if (isWhole && scenes[0]) Scenes::SetActive(*scenes[0]);
  LoadScenePrefab(zones);
}

// The object of an engine scene comes whole, since the scene waits for it.
void DynamicScenes::LoadScenePrefab(const Zones& zones) {
  ObjectPool::Paths paths;
  for (const ZoneObjData* zone : zones)
    paths.push_back(setting.GetResourceName(zone->PrefabName, isLowModel));
  const auto take = [this, zones](const std::vector<Ref<SceneObject>>& prefabs) {
    TakePrefabs(zones, prefabs);
  };
  ObjectPool::Instance().GetGameObjectsWithDelay(
      paths, ObjectPool::GameObjectsAction::Of(Ref<const Object>(*this), take), false, hasEngineScenes);
}

// Some zones may have left the load range meanwhile.
void DynamicScenes::TakePrefabs(const Zones& zones, const std::vector<Ref<SceneObject>>& prefabs) {
  for (size_t i = 0; i < zones.size(); ++i) {
    ZoneObjData& zone = *zones[i];
    zone.Prefab = prefabs[i];
    zone.Loading = false;
    // Set for a missing object too, so that it neither holds up the end of loading nor is asked
    // for again each time.
    zone.Loaded = true;
    if (!IsNear(zone)) {
      // Clears Loaded again, so the zone is requested anew once the player comes back.
      Remove(zone);
    } else if (zone.Prefab) {
      SetUp(zone);
    }
  }
  // Waits for the whole loop, since zones of one answer can be neighbours of each other.
  LinkTerrains();
  // Looks at the zones wanted now, not at those of this answer, because another request may still
  // be open.
  const bool isComplete = std::ranges::all_of(loadedZones, &ZoneObjData::Loaded);
  // The callback is taken out as it is called, so zones that load later while the player walks
  // don't run it again.
  if (isComplete) std::exchange(loadSceneFinished, {})();
}

void DynamicScenes::SetUp(ZoneObjData& zone) const {
  zone.Prefab->SetName(IOUtils::GetFilePathWithoutExtention(zone.PrefabName));
  // A zone without such a child has no terrain, and LinkTerrains skips it.
  if (const Ref<SceneObject> ground = zone.Prefab->FindChild("Terrain"))
    zone.Terrain = ground->Get<Terrain>();
  const FadingFloor& floor = FadingFloor::Instance();
  if (floor.UseFadeFloor) floor.FadeFloor(*zone.Prefab);
}

void DynamicScenes::LinkTerrains() {
  for (const ZoneObjData* zone : loadedZones) {
    if (!zone->Terrain) continue;
    const auto [x, y] = std::pair(zone->X, zone->Y);
    // Top is the zone with the higher y. A neighbour outside the grid gives null. The links are
    // set anew after each answer, so earlier terrains learn of later ones.
    zone->Terrain->neighbors = {.left = GetLoadedTerrain(x - 1, y),
                                .top = GetLoadedTerrain(x, y + 1),
                                .right = GetLoadedTerrain(x + 1, y),
                                .bottom = GetLoadedTerrain(x, y - 1)};
  }
}

Ref<Terrain> DynamicScenes::GetLoadedTerrain(int32_t x, int32_t y) {
  const ZoneObjData* zone = sceneData.Find(x, y);
  return zone ? zone->Terrain : nullptr;
}

void DynamicScenes::Remove(ZoneObjData& zone) {
  Destroy(zone.Prefab);
  Scenes::Unload(zone.EngineScene);
  // Only this flag is reset; the cell with its name and place stays, so the zone can be loaded
  // again.
  zone.Loaded = false;
}

bool DynamicScenes::IsNear(const ZoneObjData& zone) const {
  // Compares addresses, so the zone passed in must be the element of Cells itself and not a copy.
  return std::ranges::find(loadedZones, &zone) != loadedZones.end();
}
