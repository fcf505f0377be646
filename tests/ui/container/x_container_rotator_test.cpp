#include "ui/container/x_container_rotator.h"

#include <cmath>

#include "platform/controls/panel_test.h"
#include "platform/core/clock.h"
#include "platform/math/scalar.h"
#include "support/game_test.h"

namespace {
using namespace platform;

// A dial in the middle of the panel, and swipes around that.
struct Dials : PanelIn<test::GameTest> {
  static Vector2 At(float degrees, float distance = 0.4f) {
    const float angle = ToRadians(degrees);
    return Vector2{0.5f, 0.5f} + Vector2{std::cos(angle), std::sin(angle)} * distance;
  }
  // Until the dial has come to rest.
  void Swipe(float degrees) const {
    constexpr float Start = 10;
    Press(panel, At(Start, 0.35f));
    MoveTo(panel, At(Start));  // here the drag begins
    EXPECT_EQ(dial.IsDragging(), dial.dragable);
    MoveTo(panel, At(Start + degrees));
    Release();
    EXPECT_FALSE(dial.IsDragging());
    Step(1 / 30.0, 60);
  }
  float Angle() const { return SignedDegrees(object.GetTransform().GetEulerAngles().z); }

  SceneObject& object = Cover("dial", panel);
  XContainerRotator& dial = *(object.Add<Image>(), object.Add<XContainerRotator>());
  SceneObject& child = Cover("child", object);
};

TEST_F(Dials, TurnBySwipesWithinTheirRange) {
  struct Case {
    bool isClockwise;
    float range;
    std::vector<std::pair<float, float>> swipes;  // each with the angle after it
  };
  const Case cases[] = {
      {false, 60, {{-90, 0}, {40, 40}, {90, 60}, {90, 60}, {-30, 30}, {-90, 0}}},
      {true, -60, {{90, 0}, {-40, -40}, {-90, -60}, {-90, -60}, {30, -30}, {90, 0}, {-90, -60}}},
      {false, 300, {{100, 100}, {100, -160}}},
  };
  for (const Vector3 scale : {Vector3{1, 1, 1}, {0.5f, 1.5f, 1}}) {
    panel.GetTransform().SetLocalScale(scale);
    for (const auto& [isClockwise, range, swipes] : cases) {
      object.GetTransform().SetEulerAngles({});
      dial.isClockwise = isClockwise;
      dial.maxRotation = range;
      for (float last = 0; const auto& [swept, angle] : swipes) {
        SCOPED_TRACE(fmt::format("{} {} up to {}: {}", scale.x, isClockwise, range, swept));
        const float before = Angle();
        Swipe(swept);
        EXPECT_NEAR(Angle(), angle, 1);
        if (std::exchange(last, angle) == angle) {
          EXPECT_EQ(Angle(), before);
        }
      }
    }
  }
}

TEST_F(Dials, TurnOnlyByADragThatCounts) {
  dial.isClockwise = false;
  dial.maxRotation = 90;
  dial.dragable = false;
  Swipe(50);
  EXPECT_EQ(Angle(), 0);
  dial.dragable = true;
  Pointer rightButton;
  rightButton.id = -2;
  dial.OnDragBegan(rightButton);
  EXPECT_FALSE(dial.IsDragging());
  dial.SetVisible(false);
  dial.OnDragBegan({});
  EXPECT_FALSE(dial.IsDragging());
  dial.SetVisible(true);

  // Hidden in the midst of it, the dial forgets the drag.
  Press(panel, At(0, 0.35f));
  MoveTo(panel, At(0));
  EXPECT_TRUE(dial.IsDragging());
  dial.SetVisible(false);
  dial.SetVisible(true);
  EXPECT_FALSE(dial.IsDragging());
  MoveTo(panel, At(50));
  Release();
  Step(FrameSeconds, 10);
  EXPECT_EQ(Angle(), 0);
}

TEST_F(Dials, GoOnFromWhereTheyAre) {
  dial.isClockwise = false;
  dial.maxRotation = 90;
  dial.isChildrenRotate = false;
  Swipe(20);
  const auto swipe = [this](float degrees) {
    Press(panel, At(0, 0.35f));
    MoveTo(panel, At(0));
    MoveTo(panel, At(degrees));
    const float start = Angle();
    Release();
    return start;
  };
  swipe(50);
  const float angle = Angle();
  EXPECT_THAT(angle, testing::AllOf(testing::Gt(20), testing::Lt(40)));
  Clock::SetTimeScale(0);
  Step(FrameSeconds, 3);
  EXPECT_EQ(Angle(), angle);
  Clock::SetTimeScale(1);

  // The dial still turns during the next swipe.
  const float start = swipe(-20);
  EXPECT_GT(start, angle);
  Step(FrameSeconds, 30);
  EXPECT_NEAR(Angle(), start - 20, 1);
  EXPECT_EQ(child.GetTransform().GetEulerAngles(), Vector3());
}
}  // namespace
