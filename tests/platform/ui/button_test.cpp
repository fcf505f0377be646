/*
 * Checks which button takes a click that lands on a child without a button, and which listeners a
 * copy keeps. The fixture nests caption in inner in outer; both buttons write their name into one
 * shared string, which ClickCaption resets before it clicks, so the string tells who ran. The
 * second test copies a described object, then copies that copy, and clicks both.
 */
#include "platform/ui/button.h"

#include "platform/scene/description.h"
#include "platform/script/binding.h"
#include "support/world_test.h"

namespace platform {
namespace {
struct Bell : Component {
  void Ring() { heard += "saved "; }
  std::string heard;
};

struct Buttons : test::WorldTest {
  Buttons() {
    outer->clicked.Add(Action<>::Unowned([heard = heard] { *heard = "outer"; }));
    inner->clicked.Add(Action<>::Unowned([heard = heard] { *heard = "inner"; }));
  }

  std::string ClickCaption() {
    *heard = "nobody";
    const bool isTaken = Click(caption);
    // Ties the result of Click to the listeners: true exactly when one of them has written its
    // name.
    EXPECT_EQ(isTaken, *heard != "nobody");
    return *heard;
  }

  const std::shared_ptr<std::string> heard = std::make_shared<std::string>();
  const Ref<Button> outer = SceneObject::Create("outer")->Add<Button>();
  const Ref<Button> inner = SceneObject::Create("inner", outer->GetOwner())->Add<Button>();
  const Ref<SceneObject> caption = SceneObject::Create("caption", inner->GetOwner());
};

TEST_F(Buttons, TheNearestThatRunsTakesTheClickOrSwallowsIt) {
  EXPECT_EQ(ClickCaption(), "inner");
  // Still enabled, inner stops the click without running; once disabled below, it lets the click
  // through to outer.
  inner->interactable = false;
  EXPECT_EQ(ClickCaption(), "nobody");
  inner->SetEnabled(false);
  EXPECT_EQ(ClickCaption(), "outer");
  // Caption lies below inner, so it goes inactive too.
  inner->GetOwner().SetActive(false);
  EXPECT_EQ(ClickCaption(), "nobody");
  Destroy(caption);
  EXPECT_EQ(ClickCaption(), "nobody");
}

TEST_F(Buttons, CopiesKeepWhatIsSavedAndNoOtherListener) {
  TypeRegistry::Instance().Add<Bell, Component>("Bell").Handler("Ring", &Bell::Ring);
  const Ref<SceneObject> described = MakeTemplate(R"({
      "components": [{"type": "Button", "fields": {
          "savedListeners": [{"target": "Tower", "method": "Ring"}],
          "transition": {"mode": "Sprites", "sprites": {"pressed": {"name": "Down"}}}}}],
      "children": [{"name": "Tower", "components": [{"type": "Bell"}]}]})");
  EXPECT_FALSE(Click(described));

  const Ref<SceneObject> first = SceneObject::Copy(*described);
  const Ref<Bell> bell = first->GetInChildren<Bell>();
  // Added before the second copy is made, which would otherwise have no chance to inherit it.
  first->Get<Button>()->clicked.Add(Action<>::Of(bell.Get(), [bell] { bell->heard += "added "; }));
  const Ref<SceneObject> second = SceneObject::Copy(*first);
  Click(first);
  Click(second);
  EXPECT_EQ(bell->heard, "saved added ");
  EXPECT_EQ(second->GetInChildren<Bell>()->heard, "saved ");
  EXPECT_EQ(second->Get<Button>()->transition.sprites.pressed->name, "Down");
}
}  // namespace
}  // namespace platform
