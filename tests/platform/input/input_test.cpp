#include <fmt/ranges.h>

#include "platform/input/axes.h"
#include "platform/input/keyboard.h"
#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "support/world_test.h"

namespace platform {
namespace {
class InputTest : public test::WorldTest {
 protected:
  // All fingers in the next frame: "0 began (1, 2) moved (0, 0)".
  std::string Fingers() {
    constexpr std::string_view Phases[] = {"began", "moved", "rests", "ended", "canceled"};
    Step();
    std::vector<std::string> texts;
    for (const auto& [id, position, movement, phase] : touches.All()) {
      texts.push_back(fmt::format("{} {} at {},{} by {},{}", id, Phases[static_cast<int>(phase)], position.x,
                                  position.y, movement.x, movement.y));
    }
    return fmt::to_string(fmt::join(texts, "; "));
  }

  Touches& touches = Touches::Instance();
  Mouse& mouse = Mouse::Instance();
};

TEST_F(InputTest, AFingerHasOnePhaseInAFrame) {
  touches.Press(0, {10, 20});
  touches.Move(0, {13, 24});
  EXPECT_EQ(Fingers(), "0 began at 10,20 by 0,0");
  EXPECT_EQ(Fingers(), "0 moved at 13,24 by 3,4");
  EXPECT_EQ(Fingers(), "0 rests at 13,24 by 0,0");

  touches.Press(4, {1, 1});  // taps twice between two frames
  touches.Release(4);
  touches.Press(4, {2, 2});
  touches.Move(0, {14, 24});
  touches.Cancel(0);
  EXPECT_EQ(Fingers(), "0 canceled at 14,24 by 1,0; 4 began at 1,1 by 0,0");
  EXPECT_EQ(Fingers(), "4 ended at 1,1 by 0,0");
  EXPECT_EQ(Fingers(), "4 began at 2,2 by 0,0");
  touches.Release(4);
  touches.Release(7);
  EXPECT_EQ(Fingers(), "4 ended at 2,2 by 0,0");
  EXPECT_EQ(Fingers(), "");
}

TEST_F(InputTest, WithoutMultiTouchOnlyTheFirstFingerCounts) {
  touches.isMultiTouch = false;
  touches.Press(0, {1, 1});
  touches.Press(1, {2, 2});
  EXPECT_EQ(Fingers(), "0 began at 1,1 by 0,0");
  touches.Release(0);
  EXPECT_EQ(Fingers(), "0 ended at 1,1 by 0,0");
  EXPECT_EQ(Fingers(), "");
}

TEST_F(InputTest, TheMouseGoesWithTheFingerThatCameOrLeftLast) {
  const auto state = [&] {
    Step();
    return fmt::format("{},{}{}{}{}", mouse.GetPosition().x, mouse.GetPosition().y,
                       mouse.WentDown(0) ? " down" : "", mouse.IsHeld(0) ? " held" : "",
                       mouse.WentUp(0) ? " up" : "");
  };
  touches.Press(0, {10, 10});
  EXPECT_EQ(state(), "10,10 down held");
  touches.Press(1, {50, 50});
  EXPECT_EQ(state(), "50,50 held");
  touches.Move(0, {11, 11});
  touches.Move(1, {51, 51});
  EXPECT_EQ(state(), "51,51 held");
  touches.Release(1);
  EXPECT_EQ(state(), "51,51 up");
  touches.Move(0, {12, 12});
  EXPECT_EQ(state(), "51,51");
  EXPECT_TRUE(mouse.IsSimulated());
  touches.Release(0);
  EXPECT_EQ(state(), "12,12");
  Step();

  mouse.Press(2);  // a real one, which has not moved yet
  EXPECT_EQ(state(), "12,12");
  EXPECT_TRUE(mouse.IsHeld(2) && !mouse.IsSimulated());
  mouse.MoveTo({3, 4});
  EXPECT_EQ(state(), "3,4");
}

TEST_F(InputTest, AxesFollowKeysAndWheel) {
  Keyboard& keyboard = Keyboard::Instance();
  const auto axes = [&] {
    Step();
    return std::vector{Axes::Get("Horizontal"), Axes::Get("Vertical"), Axes::Get("Mouse ScrollWheel")};
  };
  keyboard.Press(Key::Left);
  keyboard.Press(Key::W);
  mouse.Turn(-2);
  EXPECT_EQ(axes(), (std::vector{-1.0f, 1.0f, -0.2f}));
  keyboard.Press(Key::D);  // against the other
  mouse.Turn(30);
  EXPECT_EQ(axes(), (std::vector{0.0f, 1.0f, 1.0f}));
  EXPECT_EQ(axes(), (std::vector{0.0f, 1.0f, 0.0f}));
  EXPECT_THAT([] { Axes::Get("Rudder"); }, test::Raises("there is no axis \"Rudder\""));
}
}  // namespace
}  // namespace platform
