// What fingers and the mouse do to the world beside the UI.

#include "act/actor/actor_select_trigger.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/constants/platform_helper.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "platform/scene/cube.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "resource/sample_content_test.h"
#include "view/camera/camera_test.h"
#include "view/input/finger_response.h"
#include "view/input/mouse_response.h"
#include "view/input/steered_player.h"
#include "view/input/stick_states.h"

namespace view {
namespace {
using namespace platform;

constexpr int32_t StickFinger = 5;
constexpr Vector2 Ground{952, 300}, Window{952, 560}, Character{330, 360}, Stone{640, 110}, Nothing{640, 300};

// On the right stands a wall of ground, with a window of the UI over a part of it, on the left a character.
// In the middle is nothing, and below that a stone that answers nobody.
class Taps : public CameraTest {
 protected:
  struct Way {
    Vector2 from;
    Vector2 by{};
    float seconds = 0.1f;
  };

  Taps() {
    SteeredPlayer::ThePlayer() = player;
    player.control_setting_chosen = 2;
    camera.cameraCom().fieldOfView = 60;
    const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
    PutCube(layers.Terrain, {5, 0, 10}, {3, 10, 1});
    PutCube(layers.Trigger, {0, -4, 10});
    PutCube(layers.Monster, {-5, 0, 10}).Add<ActorSelectTrigger>();
    const Ref<SceneObject> canvas = SceneObject::Create("canvas");
    canvas->Add<Canvas>();
    canvas->Add<CanvasRaycaster>();
    const Ref<SceneObject> window = SceneObject::Create("window", canvas);
    window->Add<Image>();
    window->GetTransform().SetPosition({Window.x, Window.y, 0});

    const TouchEvents& names = TouchEvents::Instance();
    Hear<Vector3>(names.ON_TOUCH_SCREEN, "screen");
    Hear<uint32_t>(names.ON_TOUCH_ENTITY, "character");
    Hear<Vector3>(names.ON_TOUCH_TERRAIN, "ground");
    Hear<>(names.ON_TOUCH_BLANK_SPACE, "nothing");
    Hear<>(names.ON_DOUBLE_TOUCH_BLANK_SPACE, "twice");
    Hear<Vector3>(names.ON_SLIDE_UP, "up");
    Hear<Vector3>(names.ON_SLIDE_DOWN, "down");
  }

  static SceneObject& PutCube(std::string_view layer, Vector3 position, Vector3 size = Vector3::One) {
    SceneObject& cube = *CreateCube(layer);
    cube.SetLayer(Layers::NumberOf(layer));
    cube.GetTransform().SetPosition(position);
    cube.GetTransform().SetLocalScale(size);
    return cube;
  }

  template <class... Args> void Hear(std::string_view event, std::string_view word) {
    EventDispatcher::AddEventListener(event, Action<Args...>::Unowned([this, word](Args... arguments) {
                                        heard += heard.empty() ? "" : " ";
                                        heard += word;
                                        if constexpr (std::is_same_v<void(Args...), void(Vector3)>)
                                          places = {arguments...};
                                      }));
  }

  // These give what everybody hears: "screen character".
  std::string Lift(int32_t finger, float seconds = FrameSeconds) {
    Touches::Instance().Release(finger);
    Step(seconds);
    return std::exchange(heard, {});
  }
  std::string Touch(const Way& way, int32_t finger = 0) {
    Touches::Instance().Press(finger, way.from);
    Step();
    Touches::Instance().Move(finger, way.from + way.by);
    return Lift(finger, way.seconds);
  }
  std::string Click(size_t button, const Way& way) {
    Mouse& mouse = Mouse::Instance();
    mouse.MoveTo(way.from);
    mouse.Press(button);
    Step();
    mouse.MoveTo(way.from + way.by);
    mouse.Release(button);
    Step(way.seconds);
    return std::exchange(heard, {});
  }

  struct : Entity, SteeredPlayer {
  } player;
  std::string heard;
  std::vector<Vector3> places;  // of the last event that has one
};

TEST_F(Taps, FingersAndBothButtonsTellWhatTheyMeet) {
  const struct {
    const char* what;
    Way way;
    const char *byFinger, *byLeftButton, *byRightButton;
  } Cases[] = {
      {"a character", {Character}, "screen character", "screen character", ""},
      {"the ground", {Ground}, "screen ground nothing", "screen nothing", "ground"},
      {"nothing", {Nothing}, "screen nothing", "screen nothing", ""},
      {"a stone", {Stone}, "screen", "screen", ""},
      {"a window", {Window}, "screen", "screen", ""},
      {"out of a window", {Window, {0, -200}, 1}, "screen", "screen", ""},
      {"up", {Ground, {10, 40}}, "screen up nothing", "screen nothing", "up"},
      {"down", {Ground, {-10, -40}}, "screen down nothing", "screen nothing", "down"},
      {"too short", {Ground, {0, 30}}, "screen ground nothing", "screen nothing", "ground"},
      {"too flat", {Ground, {20, 40}}, "screen ground nothing", "screen nothing", "ground"},
      {"too slow", {Ground, {0, 40}, 0.5f}, "screen ground nothing", "screen nothing", "ground"},
      {"too near the edge", {{952, 140}, {0, 40}}, "screen ground nothing", "screen nothing", "ground"},
  };
  const Ref<FingerResponse> fingers = camera.GetOwner().Add<FingerResponse>();
  for (const auto& row : Cases) {
    EXPECT_EQ(Touch(row.way), row.byFinger) << row.what;
    Step(1);
  }
  Destroy(fingers);
  camera.GetOwner().Add<MouseResponse>();
  for (const auto& row : Cases) {
    EXPECT_EQ(Click(0, row.way), row.byLeftButton) << row.what;
    EXPECT_EQ(Click(1, row.way), row.byRightButton) << row.what;
    Step(1);
  }
}

TEST_F(Taps, ThePlayerMayTapWithTheRightButton) {
  player.control_setting_chosen = 1;
  camera.GetOwner().Add<MouseResponse>();
  EXPECT_EQ(Click(1, {Character}), "screen character");
  EXPECT_EQ(Click(1, {Nothing}), "screen");
  EXPECT_EQ(Click(1, {Window}), "screen");
  EXPECT_EQ(Click(0, {Ground}), "ground");
  EXPECT_EQ(Click(0, {Window}), "");
  EXPECT_EQ(Touch({Ground}), "ground");  // a finger on a desktop's screen is the left button
  EXPECT_EQ(Touch({Window}), "");
}

TEST_F(Taps, EverybodyHearsWhere) {
  camera.GetOwner().Add<FingerResponse>();
  Touch({Window});
  EXPECT_THAT(places, testing::ElementsAre(test::IsNear({Window.x, Window.y, 0})));
  Touch({Ground});
  EXPECT_THAT(places, testing::ElementsAre(test::IsNear(
                          camera.cameraCom().ScreenToWorld({Ground.x, Ground.y, 9.5f}), 0.001f)));
}

TEST_F(Taps, TwoOnNothingCountIfTheyAreNear) {
  constexpr struct {
    float seconds;  // between the frames in which they end
    float pixels;
    bool isDouble;
  } Cases[] = {{0.3f, 99, true}, {0.5f, 0, false}, {0.3f, 100, false}};
  const auto play = [&](auto tap) {
    for (const auto& [seconds, pixels, isDouble] : Cases) {
      EXPECT_EQ(tap(Way{Nothing}), "screen nothing");
      EXPECT_EQ(tap(Way{Nothing + Vector2{pixels, 0}, {}, seconds - 0.1f}),
                isDouble ? "screen nothing twice" : "screen nothing")
          << seconds << ", " << pixels;
      EXPECT_EQ(tap(Way{Nothing + Vector2{pixels, 0}}), isDouble ? "screen nothing" : "screen nothing twice");
      Step(1);
    }
  };
  const Ref<FingerResponse> fingers = camera.GetOwner().Add<FingerResponse>();
  play([&](const Way& way) { return Touch(way); });
  Destroy(fingers);
  camera.GetOwner().Add<MouseResponse>();
  play([&](const Way& way) { return Click(0, way); });
}

TEST_F(Taps, SwipesCanBeSwitchedOff) {
  camera.GetOwner().Add<FingerResponse>();
  manager.SetSlideActive(false);
  EXPECT_EQ(Touch({Ground, {0, 40}}), "screen ground nothing");
}

TEST_F(Taps, TheFingerOnTheStickIsLeftAlone) {
  camera.GetOwner().Add<FingerResponse>();
  ControlStickState::Instance().fingerId = StickFinger;
  Touches::Instance().Press(StickFinger, Ground);
  Step();
  EXPECT_EQ(Touch({Character}), "screen character");
  Touches::Instance().Press(1, Nothing);
  EXPECT_EQ(Touch({Character}), "");  // there are three
  EXPECT_EQ(Lift(1), "screen nothing");
  EXPECT_EQ(Lift(StickFinger), "");
  Touches::Instance().Press(1, Nothing);
  EXPECT_EQ(Touch({Character}), "");  // both are free
}

// As when a dialog opens while the player runs.
TEST_F(Taps, TheFingerOfAStickThatIsHiddenTapsNobody) {
  camera.GetOwner().Add<FingerResponse>();
  ControlStickState::Instance().fingerId = StickFinger;
  Touches::Instance().Press(StickFinger, Character);
  Step();
  ControlStickState::Instance().fingerId = StickState::NoFinger;
  Step();
  EXPECT_EQ(Lift(StickFinger), "screen");
  EXPECT_EQ(Touch({Character}, StickFinger), "screen character");
}

TEST_F(Taps, ACanceledFingerLetsGoOfItsWindow) {
  camera.GetOwner().Add<FingerResponse>();
  ControlStickState::Instance().fingerId = StickFinger;
  Touches::Instance().Press(StickFinger, Ground);
  Touches::Instance().Press(0, Window);
  Step();
  Touches::Instance().Cancel(0);
  Step();
  EXPECT_EQ(Touch({Character}), "screen character");
}

class MainCameraOfTheContent : public test::SampleContentTest {};

TEST_F(MainCameraOfTheContent, AnswersWhatItsPlatformHas) {
  CameraManager& manager = CameraManager::GetInstance();
  manager.SetFollowingTarget(SceneObject::Create("target")->GetTransform());
  Finish();
  EXPECT_TRUE(manager.mainCamera->GetOwner().Get<FingerResponse>());
  PlatformHelper::SetPlatformMode(PlatformMode::PC);
  Destroy(manager.mainCamera->GetOwner());
  Finish();
  EXPECT_TRUE(manager.mainCamera->GetOwner().Get<MouseResponse>());
  EXPECT_FALSE(manager.mainCamera->GetOwner().Get<FingerResponse>());
}
}  // namespace
}  // namespace view
