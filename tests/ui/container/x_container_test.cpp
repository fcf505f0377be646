#include "ui/container/x_container.h"

#include "platform/ui/ui_rect.h"
#include "support/script_test.h"

namespace {
using namespace platform;

struct Container : test::ScriptTest {
  SceneObject& object = *SceneObject::Create("bag");
  XContainer& container = *object.Add<XContainer>();

  SceneObject& AddChild(std::string_view name, Vector2 place, Vector2 size) const {
    SceneObject& child = *SceneObject::Create(name, object);
    UiRect& rect = UiRect::Of(child);
    rect.SetAnchoredPosition(place);
    rect.SetSizeDelta(size);
    return child;
  }
};

TEST_F(Container, IsAsLargeAsItsActiveChildren) {
  container.RecalculateSize();
  EXPECT_EQ(UiRect::Of(object).GetSizeDelta(), Vector2());

  AddChild("wide", {20, 0}, {100, 10});
  AddChild("low", {-50, -40}, {30, 25});
  AddChild("hidden", {0, 0}, {900, 900}).SetActive(false);
  container.RecalculateSize();
  EXPECT_EQ(UiRect::Of(object).GetSizeDelta(), Vector2(120, 65));
}

TEST_F(Container, IsVisibleByItselfAndActiveWithItsParents) {
  SceneObject& parent = *SceneObject::Create("panel");
  object.SetParent(parent, Keep::World);
  EXPECT_TRUE(container.IsActive());
  parent.SetActive(false);
  EXPECT_TRUE(container.IsVisible());
  EXPECT_FALSE(container.IsActive());
}

TEST_F(Container, TellsScriptsThatItIsGone) {
  RunMain(R"(
    function Keep(container) bag = container end
    function Ask() Record('gone', bag:IsDestroyed()) end)");
  LuaDriver::Instance()->CallFunction("Keep", container);
  LuaDriver::Instance()->CallFunction("Ask");
  DestroyNow(Ref(object));
  LuaDriver::Instance()->CallFunction("Ask");
  EXPECT_THAT(TakeCalls(), testing::ElementsAre("gone(false)", "gone(true)"));
}
}  // namespace
