#include "platform/input/keyboard.h"

#include "support/world_test.h"

namespace platform {
namespace {
class KeyboardTest : public test::WorldTest {
 protected:
  // What the Escape key does: "down held up", as far as it holds.
  std::string InNextFrame() {
    Step();
    return fmt::format("{}{}{}", keyboard.WentDown(Key::Escape) ? "down " : "",
                       keyboard.IsHeld(Key::Escape) ? "held " : "",
                       keyboard.WentUp(Key::Escape) ? "up " : "");
  }

  Keyboard& keyboard = Keyboard::Instance();
};

TEST_F(KeyboardTest, AKeyGoesDownAndUpInOneFrameEach) {
  keyboard.Press(Key::Escape);
  EXPECT_FALSE(keyboard.IsHeld(Key::Escape));
  EXPECT_EQ(InNextFrame(), "down held ");
  keyboard.Press(Key::Escape);  // a system may repeat it
  EXPECT_EQ(InNextFrame(), "held ");
  EXPECT_FALSE(keyboard.IsHeld(Key::Q));
  keyboard.Release(Key::Escape);
  EXPECT_EQ(InNextFrame(), "up ");
  EXPECT_EQ(InNextFrame(), "");

  keyboard.Press(Key::Escape);
  keyboard.Release(Key::Escape);
  EXPECT_EQ(InNextFrame(), "down held up ");
  EXPECT_EQ(InNextFrame(), "");
  EXPECT_THROW(keyboard.Press(Key::Count), std::out_of_range);
}

TEST_F(KeyboardTest, StrokesComeInTheirOrderAndWithoutHarm) {
  keyboard.Type("a\x01\xFF丰\r\n\x7F");
  keyboard.Press(Key::Backspace);
  keyboard.Press(Key::Backspace);  // repeated while it is held
  keyboard.Type("\xC2\x85é\xE4\xB8");
  EXPECT_TRUE(keyboard.GetStrokes().empty());
  Step();
  EXPECT_THAT(keyboard.GetStrokes(),
              testing::ElementsAre(U'a', U'丰', Key::Enter, Key::Backspace, Key::Backspace, U'é'));
  Step();
  EXPECT_TRUE(keyboard.GetStrokes().empty());
}
}  // namespace
}  // namespace platform
