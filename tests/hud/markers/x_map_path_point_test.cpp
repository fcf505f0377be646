#include "hud/markers/x_map_path_point.h"

#include <cmath>

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "support/near.h"
#include "ui/widgets/hide_position.h"
#include "world/player/players_test.h"

namespace hud {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs, testing::UnorderedElementsAreArray;

// A map that scripts know as `map`.
struct MapWays : world::PlayersTest {
  MapWays() {
    SceneObject::Create("Image_pathPoint", map)->GetTransform().SetLocalPosition(ui::HidePosition);
    LuaDriver::Instance()->GetState().Globals().Set("map", map->Add("XMapPathPoint"));
  }

  static Ref<EntityPlayer> ComeToWalk() {
    const Ref<EntityPlayer> player = Enter();
    Set(player, "speed", 500.0f);
    Dress(player, Guard);
    Registry().SetCurrentEntity(player);
    return player;
  }

  // "x y angle" of each dot that the player sees.
  std::vector<std::string> ListDots() const {
    std::vector<std::string> dots;
    if (!map) return dots;
    for (const Ref<SceneObject>& dot : map->GetChildren()) {
      const Transform& transform = dot->GetTransform();
      const Vector3 place = transform.GetLocalPosition();
      if (place != ui::HidePosition)
        dots.push_back(
            fmt::format("{:.0f} {:.0f} {:.0f}", place.x, place.y, transform.GetLocalEulerAngles().z));
    }
    return dots;
  }

  const Ref<SceneObject> map = SceneObject::Create("map");
};

TEST_F(MapWays, ShowAWayByDots) {
  const struct {
    const char *what, *way;
    std::vector<std::string> dots;
  } Cases[] = {
      {"a straight way", "100,100, 135,100", {"100 100 0", "110 100 0", "120 100 0", "130 100 0"}},
      {"round corners",
       "100,100, 125,100, 125,114, 145,114, 145,144",
       {"100 100 0", "110 100 0", "120 100 0", "125 105 90", "129 114 0", "139 114 0", "145 124 90",
        "145 134 90"}},
      {"a short stretch in the midst",
       "100,100, 112,100, 112,104, 112,84",
       {"100 100 0", "110 100 0", "112 98 270"}},
      {"back to the left and down", "100,100, 93,93", {"100 100 225"}},
      {"no way", "100,100, 100,100", {"100 100 0"}},
      {"near the corner of the map", "30,30, 6,6", {}},
      {"half a point", "100,100, 135", {}},
      {"nothing", "", {}},
  };
  Run("map:SetBasicPara(1010, 1020, 10, 20, 1000, 1000)");
  for (const auto& [what, way, dots] : Cases) {
    Run(fmt::format(R"(
        map:RemoveAllPathPoint()
        local way = {{{}}}
        for i = 1, #way do way[i] = way[i] + (i % 2 == 1 and 10 or 20) end
        map:ShowPaths(way))",
                    way));
    EXPECT_THAT(ListDots(), UnorderedElementsAreArray(dots)) << what;
  }
  EXPECT_EQ(map->GetChildCount(), 1 + 8) << "they are used again";
}

// Half a unit of the map is a metre.
TEST_F(MapWays, LeadThePlayerWhereHisFingerPoints) {
  Run("map:FindPath(60, 0) map:ShowPath()");
  const Ref<EntityPlayer> player = ComeToWalk();
  Run("map:FindPath(60, 0)");
  EXPECT_FALSE(player->moveManager->isAutoMoving()) << "the map isn't known yet";

  Run("map:SetBasicPara(120, 120, -80, -80, 100, 100) map:FindPath(55, 40)");
  EXPECT_THAT(ListDots(), ElementsAre("40 40 0", "50 40 0"));
  EXPECT_THAT(player->moveManager->GetPath(), ElementsAre(0, 0, 30, 0));
  Step(0.1, 100);
  EXPECT_THAT(player->actor->GetPosition(), test::IsNear({30, 0, 0}, 0.1f));
  EXPECT_THAT(ListDots(), IsEmpty());
}

TEST_F(MapWays, LastUntilHeIsThere) {
  ComeToWalk();
  TakeCalls();
  Run("map:SetBasicPara(1000, 1000, -1000, -1000, 2000, 2000)");
  for (const bool isClosed : {false, true}) {
    Run(R"(
        local player = EntityPlayer.Player
        player:MoveByLine({x = player.position.x + 20, y = 0, z = 0}, 5, function() Record('there') end, 0, false)
        for i = 1, 3 do map:ShowPath() end)");
    EXPECT_THAT(ListDots(), SizeIs(3));
    if (isClosed) Destroy(map);
    Step(0.1, 60);
    EXPECT_THAT(TakeCalls(), ElementsAre("there()")) << isClosed;
    EXPECT_THAT(ListDots(), IsEmpty());
  }
}

// Any way stays until somebody removes it, but that of a walk goes with it.
TEST_F(MapWays, AreGoneOnceHeDoesSomethingElse) {
  const Ref<EntityPlayer> player = ComeToWalk();
  Run("map:SetBasicPara(120, 120, -80, -80, 100, 100)");
  const std::function<void()> deeds[] = {
      [&] { player->moveManager->MoveBySkill(1); },
      [&] { player->moveManager->Stop(false); },
      [&] {
        player->moveManager->Move({0, 0, 9}, MoveManager::OwnSpeed);
      },
      [&] { Leave(player); },
  };
  for (const auto& deed : deeds) {
    Run("map:FindPath(55, 40)");
    Step(0.1, 2);
    EXPECT_THAT(ListDots(), SizeIs(2));
    deed();
    Step(0.1);
    EXPECT_THAT(ListDots(), IsEmpty());
  }
  Run("map:ShowPaths({0, 0, 30, 0})");
  Step(0.1, 2);
  EXPECT_THAT(ListDots(), SizeIs(2));
}

TEST_F(MapWays, NeedAMapWithASize) {
  Run("map:SetBasicPara(1000, 1000, 0, 0, 1000, 1000)");
  for (const char* map :
       {"5, 9, 5, 0, 100, 100", "5, 5, 0, 0, 100, 0", "0/0, 5, 0, 0, 100, 100", "5, 1/0, 0, 0, 100, 100"}) {
    Run(fmt::format("map:SetBasicPara({})", map));
    EXPECT_THAT(TakeLog(), test::Lines("has no size")) << map;
  }
  for (int i = 0; i < 2; ++i) {
    Run("map:ShowPaths({100, 100, 105, 100})");
    EXPECT_THAT(ListDots(), ElementsAre("100 100 0"));
    Run("map:RemoveAllPathPoint()");
    Destroy(map->GetChild(1));
  }
  Run("map:ShowPaths({0, 0, 1e30, 1e30, 0/0, 5, 1/0, 7, 100, 100})");
  EXPECT_LE(map->GetChildCount(), 2001);
}
}  // namespace
}  // namespace hud
