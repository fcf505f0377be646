/*
 * Reads and presses the start-up screens through the scene, by the paths of their parts. A screen
 * is known by a child of its canvas: "Button_confirm" for the dialog, "Pivot" for the loading
 * screen. Each call searches anew and keeps nothing, so a screen may be replaced between two
 * calls.
 */
#include "support/screens.h"

#include <gtest/gtest.h>

#include "platform/controls/button.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "platform/ui/canvas.h"

namespace test {
using namespace platform;

namespace {
// The part at `path` of the shown canvas that has the child `mark`.
Ref<SceneObject> FindShown(std::string_view mark, std::string_view path) {
  // The first canvas with the mark decides. If `path` is not found there, later canvases are not
  // tried.
  for (const Ref<Canvas> canvas : Scenes::FindAll<Canvas>()) {
    if (canvas->GetOwner().FindChild(mark)) return canvas->GetOwner().FindChild(path);
  }
  return nullptr;
}

Ref<SceneObject> OfDialog(std::string_view path) { return FindShown("Button_confirm", path); }
Ref<SceneObject> OfLoadingScreen(std::string_view path) { return FindShown("Pivot", path); }

std::string TextOf(Ref<SceneObject> label) { return label ? label->Get<Label>()->GetText() : ""; }
}  // namespace

// Takes both the confirm button, which marks the canvas, and the tip text in it.
bool Dialog::IsShown() { return bool(OfDialog("Text_tip")); }
std::string Dialog::Message() { return TextOf(OfDialog("Text_tip")); }

void Dialog::Press(std::string_view buttonText) {
  // A label counts only if its text is equal and the click succeeds. Otherwise the other button is
  // tried, and then the test fails.
  for (const char* path : {"Button_confirm/Text", "Button_cancel/Text"}) {
    const Ref<SceneObject> label = OfDialog(path);
    if (TextOf(label) == buttonText && Click(label)) return;
  }
  ADD_FAILURE() << "no dialog shows the button \"" << buttonText << '"';
}

bool LoadingScreen::IsShown() { return bool(OfLoadingScreen("Pivot")); }
std::string LoadingScreen::Percentage() { return TextOf(OfLoadingScreen("Pivot/Label")); }
std::string LoadingScreen::Tip() { return TextOf(OfLoadingScreen("Pivot/Text_tip")); }
std::string LoadingScreen::FloatTip() { return TextOf(OfLoadingScreen("Pivot/Text_floatTip")); }

void LoadingScreen::PressReset() {
  // An `EXPECT`, so the test goes on after the failure.
  EXPECT_TRUE(Click(OfLoadingScreen("BtnReboot"))) << "no loading screen shows the reset button";
}
}  // namespace test
