#include <limits>
#include <tuple>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/move/ride_manager.h"
#include "engine/core/utilities/screen_utils.h"
#include "engine/start/game/service_hooks.h"
#include "hud/markers/entity_marker.h"
#include "platform/core/display.h"
#include "support/tables.h"
#include "view/camera/camera_manager.h"
#include "world/entity/creatures_test.h"

namespace hud {
namespace {
using namespace platform;

constexpr float NotANumber = std::numeric_limits<float>::quiet_NaN();

// The player stands at the origin, and there the camera looks along the z axis. Ten metres before it a metre
// is 36 units of the UI, and the screen has two pixels for each.
struct Markers : world::CreaturesTest {
  Markers() {
    engine::SetViewHooks();
    SetScreen(2560, 1440);
    eye.fieldOfView = 90;
    CameraManager::GetInstance().mainCamera = camera;
    player.position = {};
    Registry().SetCurrentEntity(player);
  }

  static void SetScreen(int width, int height) {
    Display::Instance().SetResolution(width, height, true, 60);
    ScreenUtils::Instance() = {width, height};
  }

  // With an image of 60 x 40 and a text of 100 x 20, for those who need them. Scripts know it as `marker`.
  template <class Marker> static Marker& Add() {
    const Ref<SceneObject> object = SceneObject::Create("marker");
    UiRect::Of(*object);
    UiRect::Of(*SceneObject::Create("Image_arrow", object)).SetSize({60, 40});
    const Ref<SceneObject> text = SceneObject::Create("Text_distance", object);
    UiRect::Of(*text).SetSize({100, 20});
    text->Add<TextMeshWrapper>();
    const Ref<Marker> marker = object->Add<Marker>();
    LuaDriver::Instance()->GetState().Globals().Set("marker", marker);
    return *marker;
  }

  // After a frame: where it stands, in units of the UI, or "parked".
  static std::string PlaceOf(const WorldMarker& marker, double seconds = 0.01) {
    Step(seconds);
    const Vector3 place = marker.GetTransform().GetLocalPosition();
    if (place == Vector3{-1000, -1200, 0}) return "parked";
    return fmt::format("{:.0f} {:.0f}", place.x, place.y);
  }
  static std::string TextOf(const WorldMarker& marker) {
    return std::string(marker.GetChildComponent<TextMeshWrapper>("Text_distance")->GetText());
  }

  Camera& eye = *SceneObject::Create(CameraManager::GetInstance().MAIN_CAMERA_NAME)->Add<Camera>();
  const Ref<VornMainCamera> camera = eye.GetOwner().Add<VornMainCamera>();
  Entity& player = *Make("NPC");
};

TEST_F(Markers, BubblesShowNearPointsOnTheScreen) {
  PosBubbleDialog& bubble = Add<PosBubbleDialog>();
  const struct {
    const char* where;
    Vector3 point;
    const char* place;
  } points[] = {
      {"in the middle", {0, 0, 10}, "640 360"},       {"at the upper right", {17, 9, 10}, "1252 684"},
      {"above the screen", {0, 10.1f, 10}, "parked"}, {"far away", {0, 0, 29.9f}, "640 360"},
      {"too far away", {0, 0, 30.1f}, "parked"},      {"behind the camera", {0, 0, -10}, "parked"},
      {"nowhere", {0, NotANumber, 10}, "parked"}};
  for (const auto& [where, point, place] : points) {
    bubble.Show(point);
    EXPECT_EQ(PlaceOf(bubble), place) << where;
  }
}

TEST_F(Markers, ArrowsStandOnTheirGoalOrAtTheEdgeBeforeIt) {
  PosPointingArrow& arrow = Add<PosPointingArrow>();
  const struct {
    const char* where;
    Vector3 goal;
    const char* place;
  } goals[] = {{"in the middle", {0, 0, 10}, "640 360"},
               {"at the left", {-16.9f, 0, 10}, "32 360"},
               {"so far left that the image would be cut", {-17, 0, 10}, "30 360"},
               {"to the right", {20, 0, 1}, "1250 360"},
               {"so high that the image would be cut", {0, 8.5f, 10}, "640 660"},
               {"below", {0, -20, 1}, "640 0"},
               {"beyond a corner", {20, 20, 1}, "940 660"},
               {"behind the camera, to the left", {-1, 0, -10}, "30 360"},
               {"right behind the camera", {0, 0, -10}, "30 360"},
               {"nowhere", {NotANumber, 0, 10}, "30 360"}};
  for (const auto& [where, goal, place] : goals) {
    arrow.Show(goal);
    EXPECT_EQ(PlaceOf(arrow), place) << where;
  }
  EXPECT_EQ(PlaceOf(arrow, 1.1), "parked") << "it has seen that this is no place";
  EXPECT_EQ(UiRect::On(*arrow.GetChild("Image_arrow"))->GetRect(), (Rect{-30, 0, 60, 40}));
}

TEST_F(Markers, ArrowsTellTheDistanceOnceASecond) {
  PosPointingArrow& arrow = Add<PosPointingArrow>();
  const auto look = [&](Vector3 goal, double seconds) {
    arrow.Show(goal);
    const std::string place = PlaceOf(arrow, seconds);
    return place + ", " + TextOf(arrow);
  };
  EXPECT_EQ(look({0, 0, 12.5f}, 0.01), "640 360, 13M");
  EXPECT_EQ(look({0, 0, 40}, 0.9), "640 360, 13M");
  EXPECT_EQ(look({0, 0, 40}, 0.2), "parked, 13M");
  EXPECT_EQ(look({0, 0, 30}, 0.9), "parked, 13M");
  EXPECT_EQ(look({0, 0, 30}, 0.2), "640 360, 30M");
  Registry().SetCurrentEntity(nullptr);
  EXPECT_EQ(look({0, 0, 40}, 1.1), "640 360, 30M") << "there is no player";
}

TEST_F(Markers, ReadFromATableHowFarArrowsLead) {
  for (const auto& [metres, distance, place] :
       {std::tuple{"45", 44.0f, "640 360"}, {"45", 46.0f, "parked"}, {"far", 5.0f, "parked"}}) {
    test::AddRows("global_params", {fmt::format("<id>33</id><value>{}</value>", metres)});
    PosPointingArrow& arrow = Add<PosPointingArrow>();
    arrow.Show({0, 0, distance});
    EXPECT_EQ(PlaceOf(arrow), place) << metres << ", " << distance;
  }
}

TEST_F(Markers, GoWithCameraAndWindow) {
  PosBubbleDialog& bubble = Add<PosBubbleDialog>();
  PosPointingArrow& arrow = Add<PosPointingArrow>();
  CameraManager::GetInstance().mainCamera = nullptr;
  bubble.Show({5, 0, 10});
  arrow.Show({20, 0, 1});
  EXPECT_EQ(PlaceOf(bubble) + ", " + PlaceOf(arrow), "0 0, 0 0");
  CameraManager::GetInstance().mainCamera = camera;
  EXPECT_EQ(PlaceOf(bubble) + ", " + PlaceOf(arrow), "820 360, 1250 360");
  SetScreen(1920, 720);
  EXPECT_EQ(PlaceOf(bubble) + ", " + PlaceOf(arrow), "1140 360, 1890 360");
  Transform& target = SceneObject::Create("target")->GetTransform();
  CameraManager::GetInstance().ChangeToRotationTargetMotion(target,
                                                            {.localEulerAngle = {0, 0, 0}, .distance = 10});
  target.SetPosition({5, 0, 10});
  EXPECT_EQ(PlaceOf(bubble), "960 360") << "the camera has followed its target in the same frame";
}

TEST_F(Markers, FollowCreatures) {
  const Ref<EntityCreature> wolf = Arrive("Monster", {}, 7);
  EntityBubbleDialog& bubble = Add<EntityBubbleDialog>();
  Run("marker:Show(it.id, 0)");
  EntityPointingArrow& arrow = Add<EntityPointingArrow>();
  Run("marker:Show(it.id, 2)");
  const auto look = [&] {
    Step(1.1);
    return fmt::format("{}, {} {}", PlaceOf(bubble), PlaceOf(arrow), TextOf(arrow));
  };
  EXPECT_EQ(look(), "0 0, 0 0 ") << "it has no model yet";
  Dress(wolf, Wolf);
  wolf->banBeControlled = true;
  wolf->actor->SetPosition({0, 0, 10});
  EXPECT_EQ(look(), "640 410, 640 432 8M");
  player.position = {0, 3, 10};
  EXPECT_EQ(look(), "640 410, 640 432 0M") << "the player stands over it";
  player.position = {};
  wolf->SetRide(Horse, 1);
  Finish();
  EXPECT_EQ(look(), "640 443, 640 432 8M");
  wolf->SetRide(0, 1);
  EXPECT_EQ(look(), "640 410, 640 432 8M");
  Leave(wolf);
  EXPECT_EQ(look(), "640 410, 640 432 8M") << "until somebody hides them";
  const Ref<EntityCreature> next = Arrive("Monster", {}, 7);
  ASSERT_EQ(next, wolf) << "from the pool";
  Dress(next, Wolf);
  next->Teleport({5, 0, 10});
  EXPECT_EQ(look(), "640 410, 640 432 8M") << "it is another wolf";
  Run("marker:Show({x=0, y=0, z=10})");
  EXPECT_EQ(look(), "640 410, 640 360 10M");
}

TEST_F(Markers, ObeyTheLastCall) {
  const Ref<EntityCreature> wolf = Arrive("Monster");
  Dress(wolf, Wolf);
  wolf->banBeControlled = true;
  wolf->Teleport({0, 0, 10});
  EntityBubbleDialog& bubble = Add<EntityBubbleDialog>();
  for (const auto& [calls, place] : {std::pair{"marker:Hide()", "parked"},
                                     {"marker:Show(it.id, 1)", "640 446"},
                                     {"marker:Show({x=5, y=0, z=10})", "820 360"},
                                     {"marker:Hide()", "parked"},
                                     {"marker.enabled = false marker:Show(it.id, 0)", "640 410"},
                                     {"marker:Show(it.id, 0/0)", "parked"},
                                     {"marker:Show(it.id, 0) marker:Hide() marker:Hide()", "parked"},
                                     {"marker:Show({x=5, y=0, z=10}) marker:Show(0, 0)", "parked"}}) {
    Run(calls);
    EXPECT_EQ(PlaceOf(bubble), place) << calls;
  }
  EXPECT_EQ(Ask("PosPointingArrow.HIDE_POSITION.y"), "-1200");
}

TEST_F(Markers, NameAChildThatTheLayoutLacks) {
  const Ref<SceneObject> object = SceneObject::Create("guide");
  SceneObject::Create("Image_arrow", object);
  const Ref<PosPointingArrow> arrow = object->Add<PosPointingArrow>();
  arrow->Show({0, 0, 10});
  EXPECT_EQ(PlaceOf(*arrow), "0 0");
  EXPECT_THAT(TakeProblems(), test::Lines("\"guide\" has no child \"Text_distance\""));
}
}  // namespace
}  // namespace hud
