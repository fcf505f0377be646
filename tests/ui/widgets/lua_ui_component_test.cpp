/*
 * Checks what LuaUIComponent offers to scripts beyond their own table: click functions on buttons,
 * showing and hiding, a single end, and the lookup of widgets by name. The fixture puts a widget
 * "Shop" on the panel, and buttons laid over that panel receive its taps. Noting makes Lua
 * functions that record which of them ran and for which object.
 */
#include "ui/widgets/lua_ui_component.h"

#include "ui/controls/button_wrapper.h"
#include "ui/tween/tween_button_enlarge.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using test::Lines, test::Raises;
using testing::ElementsAre, testing::IsEmpty;

struct LuaUIComponents : ui::WidgetTest {
  LuaUIComponents() : WidgetTest({"__destroy__"}) {}

  ButtonWrapper& AddButton(std::string_view name, bool hasClickAnim) const {
    SceneObject& object = Cover(name, panel);
    object.Add<Image>();
    ButtonWrapper& button = *object.Add<ButtonWrapper>();
    button.hasClickAnim = hasClickAnim;
    return button;
  }
  static LuaFunctionRef Noting(std::string_view what) {
    return LuaDriver::Instance()->DoString<LuaFunctionRef>(
        fmt::format("return function(go) Record('{}', go.name) end", what));
  }

  // Initialised after the base class, which provides the panel.
  LuaUIComponent& shop = AddWidget<LuaUIComponent>(panel, "LuaUIComponent", "Shop");
};

TEST_F(LuaUIComponents, HearTheClicksOfAnyButton) {
  ButtonWrapper& buy = AddButton("Buy", true);
  int othersClicks = 0;
  const LuaFunctionRef clicked = Noting("clicked"), bought = Noting("bought");
  // The same function is added twice on purpose: it runs twice, in the order of adding.
  for (const LuaFunctionRef& function : {clicked, bought, clicked}) shop.AddClick(buy.GetOwner(), function);
  Tap(panel);
  EXPECT_THAT(TakeCalls(), ElementsAre("clicked(Buy)", "bought(Buy)", "clicked(Buy)"));
  const auto growing = buy.GetOwner().GetAllInChildren<TweenButtonEnlarge>();
  // Three additions leave one growing effect, so AddClick must look for an existing one first.
  ASSERT_EQ(growing.size(), 1);
  EXPECT_EQ(growing[0]->button.Get(), &buy);

  buy.clicked.Add(Action<>::Unowned([&] { ++othersClicks; }));
  shop.RemoveClick(buy.GetOwner());
  Tap(panel);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  // RemoveClick clears the button's whole list, including functions that were not added through
  // the widget.
  EXPECT_EQ(othersClicks, 0);
}

TEST_F(LuaUIComponents, LeaveAButtonAsItIsThatShallNotGrowOrIsNone) {
  ButtonWrapper& still = AddButton("Still", false);
  shop.AddClick(still.GetOwner(), Noting("clicked"));
  EXPECT_FALSE(still.GetOwner().Get<TweenButtonEnlarge>());

  SceneObject& sign = Cover("Sign", panel);
  EXPECT_THAT([&] { shop.AddClick(sign, Noting("clicked")); }, Raises("\"Sign\" has no ButtonWrapper"));
  // Removing needs just the base class Button, hence the other name in the message.
  EXPECT_THAT([&] { shop.RemoveClick(sign); }, Raises("\"Sign\" has no platform::Button"));
}

TEST_F(LuaUIComponents, ShowAndHideTheirObjectAndEndOnce) {
  panel.GetParent()->SetActive(false);
  // Visibility is the object's own switch; a hidden parent does not change it.
  EXPECT_TRUE(shop.IsVisible());
  shop.SetVisible(false);
  EXPECT_FALSE(panel.IsActive());
  DestroyNow(panel);
  // The panel is destroyed while hidden, and its table still hears of the end exactly once.
  EXPECT_THAT(TakeCalls(), ElementsAre("Shop:__destroy__()"));
}

TEST_F(LuaUIComponents, AreAddedByTheNamesThatTheirRegistryHas) {
  EXPECT_EQ(LuaUISetting::GetLuaUIComponent("LuaUIComponent").cppType, &typeid(LuaUIComponent));
  EXPECT_THAT([] { LuaUISetting::GetLuaUIComponent("LuaUIRug"); }, Raises("there is no widget \"LuaUIRug\""));
  // An unknown name is both logged and raised.
  EXPECT_THAT(TakeLog(), Lines("GetLuaUIComponent Error has no type ===LuaUIRug"));
}
}  // namespace
