/*
 * Checks which button hears a click and which listeners a copy keeps. The fixture puts a caption
 * into an inner button and that into an outer one; a click on the caption climbs to the nearest
 * enabled button, whose listener writes its name to heard. The first test clicks the caption
 * directly. The second goes through the mouse and touches, which is why it adds a canvas and a
 * raycaster. The third clicks copies of a template.
 */
#include "platform/controls/button.h"

#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "platform/scene/description.h"
#include "platform/script/binding.h"
#include "platform/text/label.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "support/finger.h"
#include "support/world_test.h"

namespace platform {
namespace {
struct Bell : Component {
  void Ring() { heard += "saved "; }
  std::string heard;
};

struct SilentDragger : Component, DragHandler {
  // The empty body is enough: as a drag handler above the buttons it gives a drag somewhere to go.
  void OnDragged(const Pointer&) override {}
};

constexpr Vector2 Middle{640, 360};  // of the screen

struct Buttons : test::WorldTest {
  Buttons() {
    outer->clicked.Add(Action<>::Unowned([heard = heard] { *heard = "outer"; }));
    inner->clicked.Add(Action<>::Unowned([heard = heard] { *heard = "inner"; }));
  }

  std::string ClickCaption() {
    *heard = "nobody";
    const bool isTaken = Click(caption);
    // A click that a button swallows must be reported as not taken, just like one that finds no
    // button.
    EXPECT_EQ(isTaken, *heard != "nobody");
    return *heard;
  }

  // The order of these members matters, as inner needs the owner of outer, and caption that of
  // inner. The listeners share the string and do not point back to the fixture.
  const std::shared_ptr<std::string> heard = std::make_shared<std::string>();
  const Ref<Button> outer = SceneObject::Create("outer")->Add<Button>();
  const Ref<Button> inner = SceneObject::Create("inner", outer->GetOwner())->Add<Button>();
  const Ref<SceneObject> caption = SceneObject::Create("caption", inner->GetOwner());
};

TEST_F(Buttons, TheNearestThatRunsTakesTheClickOrSwallowsIt) {
  EXPECT_EQ(ClickCaption(), "inner");
  inner->interactable = false;
  EXPECT_EQ(ClickCaption(), "nobody");
  // Not interactable, inner swallowed the click; disabled, it is passed over and outer hears it.
  // An inactive owner takes the caption below it along, so then nobody hears.
  inner->SetEnabled(false);
  EXPECT_EQ(ClickCaption(), "outer");
  inner->GetOwner().SetActive(false);
  EXPECT_EQ(ClickCaption(), "nobody");
  Destroy(caption);
  EXPECT_EQ(ClickCaption(), "nobody");
}

TEST_F(Buttons, AnswerAFingerAndTheLeftButtonOfTheMouse) {
  const Ref<Canvas> canvas = outer->GetOwner().Add<Canvas>();
  canvas->GetOwner().Add<CanvasRaycaster>();
  canvas->GetOwner().Add<SilentDragger>();
  const Ref<CanvasGroup> group = canvas->GetOwner().Add<CanvasGroup>();
  caption->Add<Label>();
  const auto click = [](size_t button) {
    Mouse::Instance().MoveTo(Middle);
    Mouse::Instance().Press(button);
    Mouse::Instance().Release(button);
    Step();
  };
  struct Case {
    const char* what;
    std::function<void()> play;
    std::string_view heard;
  };
  const Case cases[] = {
      {"a finger", [&] { test::Tap(caption); }, "inner"},
      {"the left button", [&] { click(0); }, "inner"},
      {"the right button", [&] { click(1); }, "nobody"},
      {"a drag",
       [] {
         Touches::Instance().Press(0, Middle);
         Step();
         Touches::Instance().Move(0, Middle + Vector2{10, 0});
         Step();
         Touches::Instance().Release(0);
         Step();
       },
       "nobody"},
      {"in a group that is switched off",
       [&] {
         // The group stays off afterwards, so this row has to be the last.
         group->interactable = false;
         test::Tap(caption);
       },
       "nobody"},
  };
  for (const auto& [what, play, expected] : cases) {
    *heard = "nobody";
    play();
    EXPECT_EQ(*heard, expected) << what;
  }
}

TEST_F(Buttons, CopiesKeepWhatIsSavedAndNoOtherListener) {
  // Registered before the template is made, since that names the type and its method as text.
  TypeRegistry::Instance().Add<Bell, Component>("Bell").Handler("Ring", &Bell::Ring);
  const Ref<SceneObject> described = MakeTemplate(R"({
      "components": [{"type": "Button", "fields": {
          "savedListeners": [{"target": "Tower", "method": "Ring"}],
          "transition": {"mode": "Sprites", "sprites": {"pressed": {"name": "Down"}}}}}],
      "children": [{"name": "Tower", "components": [{"type": "Bell"}]}]})");
  // A template does not run, so nothing takes the click.
  EXPECT_FALSE(Click(described));

  const Ref<SceneObject> first = SceneObject::Copy(*described);
  const Ref<Bell> bell = first->GetInChildren<Bell>();
  first->Get<Button>()->clicked.Add(Action<>::Of(bell.Get(), [bell] { bell->heard += "added "; }));
  // Copied before the first click, so both bells start empty. The saved listener of a copy rings
  // the Tower in that same copy; otherwise the first bell would hear "saved" twice.
  const Ref<SceneObject> second = SceneObject::Copy(*first);
  Click(first);
  Click(second);
  EXPECT_EQ(bell->heard, "saved added ");
  EXPECT_EQ(second->GetInChildren<Bell>()->heard, "saved ");
  EXPECT_EQ(second->Get<Button>()->transition.sprites.pressed->name, "Down");
}
}  // namespace
}  // namespace platform
