/*
 * Checks the widgets that join a control, such as a toggle, slider, tab group, input field or
 * linked text, to a Lua table. Taps and typed keys go in through the simulated pointer and
 * keyboard, and the recorded calls of the table's methods come out through TakeCalls. In the other
 * direction, Run lets a script work on a widget through the global "widget". The remaining tests
 * cover the order of events at the start and end of a widget, and a control that outlives its
 * scripts.
 */
#include "ui/widgets/control_widgets.h"

#include "platform/controls/scroll_rect.h"
#include "platform/input/keyboard.h"
#include "platform/ui/pointers.h"
#include "support/run_case.h"
#include "ui/widgets/lua_ui_link_text_mesh.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

struct ControlWidgets : ui::WidgetTest {
  ControlWidgets()
      : WidgetTest({"Awake", "OnValueChanged", "OnSelectedIndexChanged", "OnTextEndEdit", "OnTextMeshEndEdit",
                    "__destroy__"}) {}

  // Covers all before it.
  static SceneObject& AddPart(std::string_view name, SceneObject& parent) {
    SceneObject& part = Cover(name, parent);
    part.Add<Image>();
    return part;
  }
  static SceneObject& AddTabs(SceneObject& parent) {
    SceneObject& tabs = AddPart("tabs", parent);
    for (const std::string_view name : {"swords", "bows"}) AddPart(name, tabs).Add<ToggleWrapper>();
    return tabs;
  }
  // `function` takes the place of the method that records its calls.
  static void SetMethod(LuaUIComponent& widget, std::string_view method, std::string_view function) {
    widget.luaTable().Set(
        method, LuaDriver::Instance()->DoString<LuaFunctionRef>(fmt::format("return {}", function)));
  }
  static std::string Run(LuaUIComponent& widget, std::string_view script) {
    LuaState& lua = LuaDriver::Instance()->GetState();
    // The global stays set after the call, so functions installed by SetMethod can use it later.
    lua.Globals().Set("widget", Ref(widget));
    return test::RunCase(lua, script);
  }
};

TEST_F(ControlWidgets, TellTheirScriptsWhatThePlayerDoes) {
  constexpr std::pair<std::string_view, std::string_view> Cases[] = {
      {"LuaUIToggle", "OnValueChanged(true)"},           {"LuaUISlider", "OnValueChanged(0.75)"},
      {"LuaUIToggleGroup", "OnSelectedIndexChanged(1)"}, {"LuaUIInputField", "OnTextEndEdit(Ann)"},
      {"LuaUIInputFieldMesh", "OnTextMeshEndEdit(Ann)"},
  };
  for (const auto& [widget, heard] : Cases) {
    // Old parts are not removed; the new one lies over them and takes the taps.
    SceneObject& part = widget == "LuaUIToggleGroup" ? AddTabs(panel) : AddPart("part", panel);
    AddWidget<LuaUIComponent>(part, widget, "Gift");
    // Three quarters across sets the slider to 0.75 and hits the topmost tab, "bows", whose index
    // is 1 as they count from 0.
    Tap(part, {0.75f, 0.5f});
    for (const std::string_view typed : {"An", "n"}) {
      Keyboard::Instance().Type(typed);
      Step();
    }
    // Taking the selection away ends the editing, so "An" and "n" are told once, as "Ann".
    Pointers::Instance().Select(nullptr);
    EXPECT_THAT(TakeCalls(), ElementsAre("Gift:Awake()", fmt::format("Gift:{}", heard))) << widget;
  }
}

TEST_F(ControlWidgets, LetTheirScriptsSetTheControl) {
  SceneObject& tabs = AddTabs(panel);
  auto& toggle = AddWidget<LuaUIToggle>(AddPart("box", panel), "LuaUIToggle", "Box");
  auto& slider = AddWidget<LuaUISlider>(AddPart("volume", panel), "LuaUISlider", "Volume");
  auto& group = AddWidget<LuaUIToggleGroup>(tabs, "LuaUIToggleGroup", "Tabs");
  // Drops the calls of Awake, so that the cases see just their own.
  TakeCalls();

  // The rows build on each other: the slider's maximum of 8 from the second row still holds in the
  // third, where the value falls from 8 to the new minimum, 2.
  const struct {
    LuaUIComponent& widget;
    std::string_view script, result;
    std::vector<std::string> heard;
  } Cases[] = {
      {toggle, "widget:SetIsOn(true) widget:SetIsOn(true)", "", {"Box:OnValueChanged(true)"}},
      {slider, "widget:SetMaxValue(8) widget:SetValue(9)", "", {"Volume:OnValueChanged(8)"}},
      {slider,
       "widget:SetMinValue(2) widget:SetValue(1) return widget:GetValue()",
       "2",
       {"Volume:OnValueChanged(2)"}},
      {slider, "widget:SetEnabled(false)", "", {}},
      {group, "widget:SetSelectIndex(1)", "", {}},
      {group, "widget:SetRepeatClick(true) widget:SetSelectIndex(0)", "", {"Tabs:OnSelectedIndexChanged(0)"}},
      {group, "for tab = -1, 2 do widget:SetToggleVisible(tab, tab ~= 1) end", "", {}},
  };
  // An empty result also shows that no error was raised, which matters for the tabs -1 and 2, as
  // there are only 0 and 1.
  for (const auto& [widget, script, result, heard] : Cases) {
    EXPECT_EQ(Run(widget, script), result) << script;
    EXPECT_EQ(TakeCalls(), heard) << script;
  }
  EXPECT_FALSE(slider.GetControl().IsEnabled());
  EXPECT_TRUE(tabs.GetChild(0)->IsActive() && !tabs.GetChild(1)->IsActive());
}

TEST_F(ControlWidgets, TakeTheControlOfTheirObjectWhenThatIsFirstShown) {
  SceneObject& part = AddPart("box", panel);
  const Ref<ToggleWrapper> box = part.Add<ToggleWrapper>();
  part.SetActive(false);
  auto& toggle = AddWidget<LuaUIToggle>(part, "LuaUIToggle", "Box");
  // Besides showing the error, this call sets the global "widget" that the new Awake below relies
  // on.
  EXPECT_EQ(Run(toggle, "widget:SetIsOn(true)"),
            "case:1: LuaUIToggle of \"box\" has no control, as it was never active or lost it");
  SetMethod(toggle, "Awake", "function() widget:SetIsOn(true) end");
  part.SetActive(true);
  EXPECT_TRUE(box->IsOn());
  // The control must be joined and listened to before the script's Awake runs, or this change
  // would fail or go unheard.
  EXPECT_THAT(TakeCalls(), ElementsAre("Box:OnValueChanged(true)"));
}

TEST_F(ControlWidgets, LeaveTheirControlAsTheyEnd) {
  SceneObject& part = AddPart("box", panel);
  auto& toggle = AddWidget<LuaUIToggle>(part, "LuaUIToggle", "Box");
  // Keeps the widget under a global of its own for use in __destroy__.
  Run(toggle, "box = widget");
  SetMethod(toggle, "__destroy__", "function() box:SetIsOn(true) Record('end') end");
  TakeCalls();
  DestroyNow(toggle);
  // In __destroy__ the script can still reach the control, but its change is no longer reported:
  // the calls below hold just "end()".
  EXPECT_TRUE(part.Get<ToggleWrapper>()->IsOn());
  Tap(part);
  EXPECT_THAT(TakeCalls(), ElementsAre("end()"));

  SceneObject& hidden = AddPart("hidden", panel);
  hidden.SetActive(false);
  // This widget never becomes active, so its table hears of the end without an Awake before it.
  AddWidget<LuaUISlider>(hidden, "LuaUISlider", "Hidden");
  DestroyNow(hidden);
  EXPECT_THAT(TakeCalls(), ElementsAre("Hidden:__destroy__()"));
}

TEST_F(ControlWidgets, OutliveTheirScripts) {
  SceneObject& part = AddPart("box", panel);
  auto& toggle = AddWidget<LuaUIToggle>(part, "LuaUIToggle", "Box");
  SetMethod(toggle, "OnValueChanged", "function() error('ouch') end");
  Tap(part);
  // The error is logged with the widget's name and goes no further, so the toggle has switched on.
  EXPECT_THAT(TakeLog(), Lines("LuaUIToggle of \"box\": LuaDriver:1: ouch"));
  LuaDriver::Instance()->Destroy();
  Tap(part);
  // The second tap switched it off again, which shows that the control works without Lua.
  EXPECT_FALSE(part.Get<ToggleWrapper>()->IsOn());
}

TEST_F(ControlWidgets, TellWhichLinkOfATextWasClicked) {
  SceneObject& part = Cover("rules", panel);
  const Ref<TextMeshWrapper> text = part.Add<TextMeshWrapper>();
  text->SetFontSize(200);  // a letter is 100 wide
  // Four visible letters fill the width of 400, so their middles lie at 0.125, 0.375, 0.625 and
  // 0.875; b and d are links.
  text->SetText(R"(a<link="rules">b</link>c<link="shop">d</link>)");
  auto& links = AddWidget<LuaUILinkTextMesh>(part, "LuaUILinkTextMesh", "Links");
  SetMethod(links, "OnClickLink", "function(_, id, place) Record(id, place.x, place.y) end");
  TakeCalls();
  const auto tapLetters = [&](const char* where) {
    constexpr std::pair<float, std::string_view> Letters[] = {
        {0.125f, ""}, {0.375f, "rules"}, {0.625f, ""}, {0.875f, "shop"}};
    for (const auto& [x, id] : Letters) {
      const Vector2 place{x, 0.8f}, pixel = PixelOf(part, place);
      Tap(part, place);
      // Lua writes its numbers with 14 significant digits, so the expected text does the same. Off
      // a link the id is empty and only the place remains.
      EXPECT_THAT(TakeCalls(), ElementsAre(fmt::format("{}({:.14g}, {:.14g})", id, pixel.x, pixel.y)))
          << where;
    }
  };
  tapLetters("on the screen");
  // With a camera the canvas stands in the world, and the hit on a letter has to be worked out
  // through that camera.
  canvas->camera = SceneObject::Create("UICamera")->Add<Camera>();
  canvas->GetTransform().SetPosition({50, 20, 900});
  tapLetters("before the camera of the interface");

  // A script may pass a plain table as the event, with just the position in it.
  Run(links, "widget:OnPointerDown({}) widget:OnPointerClick({position = {x = 3, y = 4}})");
  EXPECT_THAT(TakeCalls(), ElementsAre("(3, 4)"));

  // Within a scroll area a press that moves becomes a drag, and letting go over the link must not
  // count as a click.
  panel.Add<ScrollRect>();
  Press(part, {0.375f, 0.8f});
  MoveTo(part, {0.375f, 0.7f});
  Release();
  EXPECT_THAT(TakeCalls(), IsEmpty());
}
}  // namespace
