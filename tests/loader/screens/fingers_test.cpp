/*
 * Works the installed screens by taps instead of direct calls: the reset button must open the
 * question, and its cancel button must close it again.
 */
#include "platform/scene/scene.h"
#include "support/boot_test.h"
#include "support/finger.h"
#include "support/screens.h"

namespace test {
namespace {
using platform::Scenes;

TEST_F(BootTest, TheScreensAnswerAFinger) {
  StartBare();
  InstallScreens();
  Run(6);  // until the reset button answers
  Tap(Scenes::Find("DefaultProgressBar(Clone)/Canvas/BtnReboot"));
  ASSERT_TRUE(Dialog::IsShown());
  Tap(Scenes::Find("DefaultConfirmBox(Clone)/Button_cancel"));
  EXPECT_FALSE(Dialog::IsShown());
}
}  // namespace
}  // namespace test
