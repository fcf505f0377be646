// The screen: its size, the rays through it, and where it takes fingers.

#include "engine/core/utilities/screen_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/core/display.h"
#include "platform/scene/cube.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/graphic.h"
#include "platform/ui/ui_rect.h"
#include "ui/widgets/raycast_target_helper.h"
#include "view/camera/camera_test.h"
#include "view/input/game_ray_utils.h"
#include "view/input/lua_game_state.h"
#include "view/input/screen_util.h"

namespace view {
namespace {
using namespace platform;

class Screen : public CameraTest {};

TEST_F(Screen, TellsOfANewSizeEvery31stFrame) {
  std::vector<float> scales;
  EventDispatcher::AddEventListener(ScreenEvents::Instance().ON_SCREEN_RESIZE,
                                    Action<float>::Unowned([&](float scale) { scales.push_back(scale); }));
  SceneObject::Create("driver")->Add<ScreenUtil>();
  Step();
  EXPECT_THAT(scales, testing::IsEmpty());
  constexpr struct {
    int width, height;
    float scale;
    bool hasCutout;
  } Sizes[] = {{1920, 1080, 1.5f, false}, {2340, 1080, 1.5f, true}, {1440, 720, 1, false}};
  for (const auto& [width, height, scale, hasCutout] : Sizes) {
    Display::Instance().width = width;
    Display::Instance().height = height;
    Step(0.01, 30);
    EXPECT_THAT(std::exchange(scales, {}), testing::IsEmpty());
    Step();
    EXPECT_THAT(std::exchange(scales, {}), testing::ElementsAre(scale));
    EXPECT_EQ(ScreenUtils::GetSize().x, width);
    EXPECT_EQ(LuaGameState::ScreenHasCutout(), hasCutout);
  }
}

TEST_F(Screen, SwipesBeginWellWithinIt) {
  ScreenUtils::Instance() = {1920, 1080};
  constexpr std::pair<Vector2, bool> Cases[] = {
      {{480, 500}, false}, {{481, 500}, true}, {{1535, 500}, true}, {{1536, 500}, false},
      {{900, 216}, false}, {{900, 217}, true}, {{900, 863}, true},  {{900, 864}, false}};
  for (const auto& [point, canSlide] : Cases)
    EXPECT_EQ(ScreenUtil::CanSlide(point), canSlide) << point.x << ", " << point.y;
}

TEST_F(Screen, RaysGoThroughAPixelToTheLayersInQuestion) {
  for (const float distance : {20, 10}) CreateCube("wall")->GetTransform().SetPosition({0, 0, distance});
  constexpr Vector2 Middle{640, 360};
  const LayerMask layer = Layers::Bit(0);
  EXPECT_THAT(GameRayUtils::TouchRaycastFromCamera(Middle, 100, layer)->point, test::IsNear({0, 0, 9.5f}));
  EXPECT_EQ(GameRayUtils::TouchRaycastAllFromCamera(Middle, 100, layer).size(), 2);
  EXPECT_EQ(GameRayUtils::TouchRaycastAllFromCamera(Middle, 15, layer).size(), 1);
  EXPECT_FALSE(GameRayUtils::TouchRaycastFromCamera(Middle, 100, Layers::Bit(1)));
  EXPECT_FALSE(GameRayUtils::TouchRaycastFromCamera({0, 0}, 100, layer));
  manager.mainCamera = nullptr;
  EXPECT_FALSE(GameRayUtils::TouchRaycastFromCamera(Middle, 100, layer));
}

TEST_F(Screen, WhatMeetsAWallIsReflected) {
  const auto reflect = [](Vector3 direction, Vector3 normal) {
    Hit hit;
    hit.normal = normal;
    return GameRayUtils::CalcReflectionDirection(direction, hit);
  };
  EXPECT_THAT(reflect({0, -3, 0}, {0, 1, 0}), test::IsNear({0, 1, 0}));
  EXPECT_THAT(reflect({2, 0, 2}, {-1, 0, 0}), test::IsNear(Unit(Vector3{-1, 0, 1})));
}

TEST_F(Screen, AnElementCanTakeFingersBesideIt) {
  const Ref<SceneObject> canvas = SceneObject::Create("canvas");
  canvas->Add<Canvas>();
  canvas->Add<CanvasRaycaster>();
  const Ref<SceneObject> icon = SceneObject::Create("icon", canvas);
  UiRect::Of(*icon);
  icon->GetTransform().SetPosition({400, 400, 0});
  const auto takes = [&](Vector2 pixel) {
    const Ref<Graphic> graphic = CanvasRaycaster::FindGraphic(pixel);
    return graphic && graphic->GetOwner().IsWithin(*icon);
  };
  EXPECT_FALSE(takes({400, 400}));
  RaycastTargetHelper::AddHitArea(*icon, {60, 20}, {100, 0});
  RaycastTargetHelper::AddHitArea(*icon, {500, 500}, {0, 0});  // only the first counts
  EXPECT_TRUE(takes({529, 409}));
  EXPECT_FALSE(takes({531, 400}));
  EXPECT_FALSE(takes({400, 400}));

  const Ref<SceneObject> noUi = SceneObject::Create("tree");
  RaycastTargetHelper::AddHitArea(*noUi, {60, 20}, {0, 0});
  EXPECT_EQ(noUi->GetChildCount(), 0);
}
}  // namespace
}  // namespace view
