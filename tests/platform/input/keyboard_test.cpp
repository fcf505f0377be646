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
}  // namespace
}  // namespace platform
