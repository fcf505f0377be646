/*
 * Loads a world made of zones around the player and follows him as he moves. The fixture lists a
 * prefab and an engine scene for each zone, Enter starts a DynamicScenes on them, and Near and
 * EngineScenes name what stands, sorted so that it can be compared as text. The tests place the
 * player, let time pass with Step and Arrive, and compare. The last test uses scenes of one zone
 * to check the floor that can fade.
 */
#include "scene/loading/dynamic_scenes.h"

#include <fmt/ranges.h>

#include "engine/core/world/vorn_world.h"
#include "platform/render/material.h"
#include "platform/render/mesh_renderer.h"
#include "resource/pool/asset_status.h"
#include "scene/loading/fading_floor.h"
#include "scene/loading/scenes_test.h"

namespace {
using namespace platform;

// A scene of 4 x 3 zones, 100 m wide and 50 m deep, with an engine scene for each. Zone 21 is the third of
// the second row.
class SceneZones : public test::SceneAssetsTest {
 protected:
  SceneZones() {
    for (const auto& zone : MakeZones().Cells) {
      // The first two characters, "21" of "21.prefab". This holds as long as columns and rows have
      // one digit.
      const std::string name = zone.PrefabName.substr(0, 2);
      Add(fmt::format("Scenes/W/W_p/{}.prefab", name), name, "template",
          R"({"children": [{"name": "Terrain", "components": [{"type": "Terrain"}]}]})");
      Add(fmt::format("Scenes/W/W_p/{}.engine", name), name, "scene", "{}");
    }
    StartPool();
    // The zones are chosen by the place of the current entity, so a test moves the player by
    // setting his position.
    EntityMgr::Instance().SetCurrentEntity(player);
  }

  static SceneData MakeZones() {
    SceneData zones{.columns = 4, .rows = 3, .zoneSize = {100, 50}, .Cells = {}};
    for (int32_t y = 0; y < 3; ++y) {
      for (int32_t x = 0; x < 4; ++x)
        zones.Cells.push_back({.X = x, .Y = y, .PrefabName = fmt::format("{}{}.prefab", x, y)});
    }
    return zones;
  }
  void Enter(bool useEngine) {
    SceneSetting setting("W");
    setting.useEngine = useEngine;
    // The new object is built before the old one is destroyed, so a test has to unload the old
    // zones before it enters again.
    scenes = std::make_unique<DynamicScenes>(setting, false, MakeZones());
    scenes->LoadScene(Action<>::Unowned([this] { ++finished; }));
  }
  // The zones that stand.
  static std::string Near() {
    std::set<std::string> names;
    for (const Ref<Terrain>& terrain : Scenes::FindAll<Terrain>())
      names.insert(terrain->GetOwner().GetParent()->GetName());
    return fmt::format("{}", fmt::join(names, " "));
  }
  static std::string EngineScenes() {
    std::set<std::string> names;
    for (const Ref<Scene>& scene : Scenes::All()) names.insert(scene->GetName());
    // The test's own scene. Without it the text is empty when no engine scene stands.
    names.erase("untitled");
    return fmt::format("{}", fmt::join(names, " "));
  }

  Entity player;
  std::unique_ptr<DynamicScenes> scenes;
  int finished = 0;
};

TEST_F(SceneZones, StandAroundThePlayerWhereverHeIs) {
  // Zones are 100 by 50, so (150, 75) lies in column 1 and row 1, and zone 11 stands with its
  // eight neighbours. At (-5, -5) he is in column -1 and row -1, which touch the grid in zone 00
  // alone. Even far outside, the nearest corner still stands.
  const struct {
    Vector3 place;
    const char* near;
  } cases[] = {
      {{150, 0, 75}, "00 01 02 10 11 12 20 21 22"},
      {{0, 0, 0}, "00 01 10 11"},
      {{-5, 0, -5}, "00"},
      {{350, 0, 149}, "21 22 31 32"},
      {{9000, 0, -9000}, "30"},
  };
  for (const bool useEngine : {false, true}) {
    for (const auto& [place, near] : cases) {
      SCOPED_TRACE(near);
      player.position = place;
      finished = 0;
      Enter(useEngine);
      Arrive();
      EXPECT_EQ(Near(), near);
      EXPECT_EQ(EngineScenes(), useEngine ? near : "");
      EXPECT_EQ(finished, 1);
      scenes->UnloadScene();
      Step();
      EXPECT_EQ(Near() + EngineScenes(), "");
      // Unloading also has to give back the bundles, or the next case would start with some of
      // them held.
      EXPECT_TRUE(AssetStatus::GetAssetReferenceCountDict().empty());
    }
  }
}

TEST_F(SceneZones, FollowThePlayerOnceASecond) {
  Enter(true);
  Arrive();
  player.position = {250, 0, 0};
  // After 0.3 seconds the move hasn't been noticed yet, and the zones around the origin still
  // stand.
  Step(0.1, 3);
  EXPECT_EQ(Near(), "00 01 10 11");
  Step(1.1);
  Arrive();
  // x = 250 is column 2 of row 0, so columns 1 to 3 of rows 0 and 1 are wanted. Zones 00 and 01
  // go.
  EXPECT_EQ(Near(), "10 11 20 21 30 31");
  EXPECT_EQ(EngineScenes(), Near());
  // Following the player doesn't tell the caller of LoadScene again.
  EXPECT_EQ(finished, 1);

  const Ref<Terrain> middle = Scenes::Find("20/Terrain")->Get<Terrain>();
  const auto nameOf = [](const Ref<Terrain>& terrain) {
    return terrain ? terrain->GetOwner().GetParent()->GetName() : "none";
  };
  const TerrainNeighbors& around = middle->neighbors;
  // Left is 10, top is 21 and right is 30. Below row 0 there is no zone, so that side has to stay
  // empty.
  EXPECT_EQ(nameOf(around.left) + nameOf(around.top) + nameOf(around.right) + nameOf(around.bottom),
            "102130none");
}

// The player goes on, or comes back, while zones are on their way.
TEST_F(SceneZones, ComeToNothingIfThePlayerHasGoneOn) {
  // The count sets how far the zones on their way have come when the player turns back or stays,
  // from not even asked for to some frames old.
  for (int frames = 0; frames < 12; ++frames) {
    for (const float end : {0.0f, 350.0f}) {
      SCOPED_TRACE(fmt::format("{} frames, to {}", frames, end));
      finished = 0;
      player.position = {};
      Enter(true);
      Step(1.1);
      player.position = {350, 0, 0};
      for (int frame = 0; frame < frames; ++frame) {
        Settle();
        // The long first step makes the move noticed. The short ones after it let the loads go on
        // without another look at the player.
        Step(frame == 0 ? 1.1 : 0.01);
      }
      player.position = {end, 0, 0};
      Step(1.1);
      Arrive();
      // Zones asked for at the other end must not appear late beside these.
      EXPECT_EQ(Near(), end == 0 ? "00 01 10 11" : "20 21 30 31");
      EXPECT_EQ(EngineScenes(), Near());
      EXPECT_EQ(finished, 1);
      scenes->UnloadScene();
      Step();
    }
  }
}

using FadingFloors = test::SceneAssetsTest;

TEST_F(FadingFloors, ReplaceEachTileOfTheGround) {
  Add("Materials/FadeFloor.mat", "Floor", "material", R"({"shader": "Model"})");
  Add("Scenes/Hall/Hall_p/Hall.prefab", "Hall", "template",
      R"({"children": [{"name": "Terr", "children": [{"name": "A"}, {"name": "B"}]}]})");
  Add("Scenes/Cave/Cave_p/Cave.prefab", "Cave", "template", "{}");
  StartPool();
  std::string faded;
  FadingFloor& floor = FadingFloor::Instance();
  floor.UseFadeFloor = true;
  floor.AddTweenColorScript =
      Action<Ref<SceneObject>>::Unowned([&](Ref<SceneObject> tile) { faded += tile->GetName(); });
  floor.GetFadeFloorMat();
  // The material has to be there before the scenes come, since their tiles are given it.
  Arrive();
  for (const char* name : {"Hall", "Cave"}) {
    DynamicScenes scenes(SceneSetting(name), false, SceneData::OneZone(name));
    scenes.LoadScene({});
    // The DynamicScenes ends with each round, but what it loaded stays, so the tile of the Hall
    // can be found below.
    Arrive();
  }
  EXPECT_EQ(faded, "AB");
  // The prefab gives its tiles no components, so this renderer with its mesh and material was
  // added to the tile.
  const Ref<MeshRenderer> tile = Scenes::Find("Hall/Terr/B")->Get<MeshRenderer>();
  EXPECT_EQ(tile->mesh->name, "Cube");
  EXPECT_EQ(tile->GetSharedMaterial()->name, "Floor");
  EXPECT_THAT(TakeLog(), test::Lines("no terr: Cave"));
}
}  // namespace
