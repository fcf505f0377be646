#include "view/input/x_stick_control.h"

#include "platform/input/touches.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "support/allocations.h"
#include "support/near.h"
#include "support/script_test.h"

namespace view {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// A stick of 200 pixels in the lower left corner of the screen, whose parts have their places at their upper
// left corners.
class TheStick : public test::ScriptTest {
 protected:
  TheStick() {
    const Ref<SceneObject> screen = SceneObject::Create("Screen");
    screen->Add<Canvas>();
    screen->Add<CanvasRaycaster>();
    UiRect& area = Make("Stick", *screen, {0, 0}, {400, 400}, {0, 0});
    container = &Make("Container_Stick", area.GetOwner(), {50, 250}, {200, 200}, {0, 1});
    Make("Image_StickBG", container->GetOwner(), {0, 0}, {200, 200}, {0, 1}).GetOwner().Add<Image>();
    Make("Image_Direction", container->GetOwner(), {90, -20}, {20, 20}, {0, 1}).GetOwner().Add<Image>();
    knob = &Make("Image_ControlStick", container->GetOwner(), {60, -60}, {80, 80}, {0, 1});
    knob->GetOwner().Add<Image>();
    stick = area.GetOwner().Add<XStickControl>();
    RunMain(R"(for _, name in ipairs({"PLAYER_COMMAND_MOVE_BY_STICK", "STICK_BEGIN_DRAG", "STICK_END_DRAG",
                                      "STICK_RESET"}) do Hear("CSCALL_" .. name) end
               function CSCALL_SET_CONTROL_STICK_STRENGTH_FLAG() end)");
  }

  // The anchors of a part lie in the parent's corner that the part's pivot names.
  static UiRect& Make(std::string_view name, SceneObject& parent, Vector2 place, Vector2 size,
                      Vector2 pivot) {
    UiRect& rect = UiRect::Of(*SceneObject::Create(name, parent));
    rect.SetAnchorMin(name == "Container_Stick" ? Vector2() : pivot);
    rect.SetAnchorMax(name == "Container_Stick" ? Vector2() : pivot);
    rect.SetPivot(pivot);
    rect.SetAnchoredPosition(place);
    rect.SetSizeDelta(size);
    return rect;
  }

  void Drag(int finger, Vector2 to) {
    touches.Move(finger, to);
    Step();
  }

  const ControlStickState& state = ControlStickState::Instance();
  Touches& touches = Touches::Instance();
  UiRect* container;
  UiRect* knob;
  Ref<XStickControl> stick;
};

TEST_F(TheStick, ComesUnderTheFingerAndTellsWhereItPoints) {
  touches.Press(5, {150, 120});
  Step();
  EXPECT_EQ(container->GetAnchoredPosition(), Vector2(50, 220));
  EXPECT_TRUE(state.isDragging);
  EXPECT_EQ(state.fingerId, 5);

  constexpr struct {
    Vector2 way, direction;
    float strength, arrow;
  } Cases[] = {{{0, 28}, {0, 28}, 0.5f, 0},
               {{-28, 0}, {-28, 0}, 0.5f, 90},
               {{0, -200}, {0, -56}, 1, 180},
               {{56, 0}, {56, 0}, 1, 270},
               {{14, 14}, {14, 14}, 0.35355338f, 315}};
  for (const auto& [way, direction, strength, arrow] : Cases) {
    Drag(5, Vector2{150, 120} + way);
    EXPECT_THAT(state.direction, test::IsNear(direction));
    EXPECT_FLOAT_EQ(state.strength, strength);
    EXPECT_THAT(knob->GetAnchoredPosition(), test::IsNear(Vector2{60, -60} + direction));
    EXPECT_NEAR(stick->Euler_Angles.z, arrow, 0.01f);
  }
  EXPECT_THAT(TakeCalls(), ElementsAre("CSCALL_PLAYER_COMMAND_MOVE_BY_STICK()", "CSCALL_STICK_BEGIN_DRAG()"));

  touches.Release(5);
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("CSCALL_STICK_RESET()", "CSCALL_STICK_END_DRAG()"));
  EXPECT_EQ(state.strength, 0);
  EXPECT_EQ(state.fingerId, StickState::NoFinger);
  EXPECT_FALSE(state.isDragging);
  EXPECT_EQ(container->GetAnchoredPosition(), Vector2(50, 250));
  EXPECT_EQ(knob->GetAnchoredPosition(), Vector2(60, -60));
}

TEST_F(TheStick, AllocatesNothingWhileItSteers) {
  touches.Press(0, {150, 150});
  Step();
  for (const float y : {160, 170}) Drag(0, {150, y});
  EXPECT_EQ(test::CountAllocations([&] { Drag(0, {170, 150}); }), 0u);
}

TEST_F(TheStick, ASecondFingerNeitherMovesNorFreesIt) {
  touches.Press(0, {150, 150});
  Step();
  Drag(0, {150, 178});
  touches.Press(1, {100, 100});
  Step();
  Drag(1, {10, 10});
  EXPECT_EQ(state.strength, 0.5f);
  touches.Release(1);
  Step();
  EXPECT_EQ(state.strength, 0.5f);
  EXPECT_EQ(state.fingerId, 0);
}

// As by a phone call, or by a panel that opens.
TEST_F(TheStick, LetsGoWhenItLosesItsFinger) {
  const std::function<void()> losses[] = {[&] { touches.Cancel(0); }, [&] { stick->SetEnabled(false); },
                                          [&] { Destroy(stick->GetOwner()); }};
  for (const auto& lose : losses) {
    stick->SetEnabled(true);
    touches.Press(0, {150, 150});
    Step();
    Drag(0, {150, 178});
    ASSERT_EQ(state.strength, 0.5f);
    TakeCalls();
    lose();
    Step();
    EXPECT_EQ(state.strength, 0);
    EXPECT_FALSE(state.isDragging);
    EXPECT_EQ(state.fingerId, StickState::NoFinger);
    EXPECT_THAT(TakeCalls(), ElementsAre("CSCALL_STICK_RESET()", "CSCALL_STICK_END_DRAG()"));
    touches.Release(0);
    Step(0.1, 2);
    EXPECT_THAT(TakeCalls(), IsEmpty());
  }
}
}  // namespace
}  // namespace view
