/*
 * Checks three progress bars with shared tests: one fills an image, one lays pictures over each
 * other and one scales. AddPart builds the objects that a widget looks for, Run gives it a script
 * that knows it as "bar", and Watch passes frames and joins what is seen and heard into one
 * string, which the cases spell out. In a tween the bar moves first and its end is told; the trail
 * follows after a wait, or goes along with the bar if the delay is 0.
 */
#include "ui/widgets/lua_ui_progress_bar.h"

#include "platform/scene/description.h"
#include "support/run_case.h"
#include "ui/controls/text_mesh_wrapper.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre;

constexpr const char *Plain = "LuaUIProgressBar", *Layered = "LuaUIMultipleProgressBar",
                     *Scaled = "LuaUIScaleProgressBar";

struct ProgressBars : ui::WidgetTest {
  ProgressBars() : WidgetTest({"OnProgressNextTween", "OnProgressTweenCompleted"}) {}

  // Its bar lies 30 pixels from the left, and is 100 long and empty.
  SceneObject& AddPart(std::string_view widget) {
    // Has single braces because it is only inserted; the strings that fmt::format reads as formats
    // need theirs doubled.
    const std::string image = R"({"type": "Image", "fields": {"type": "Filled", "fillAmount": 0}})";
    std::string layers, pictures;
    // The sprites are named "1" to "5", so that a look such as "4:0.4" tells which picture is
    // shown.
    for (int i = 1; i <= 5; ++i) {
      pictures += fmt::format(R"({}{{"name": "hp_layer_{}", "components": [
          {{"type": "ImageWrapper", "fields": {{"sprite": {{"name": "{}"}}}}}}]}})",
                              i > 1 ? "," : "", i, i);
    }
    if (widget == Layered) {
      // Image_Bg and Image_Show take their sprites from "Pictures" through an ImagesProvider,
      // while Image_Delay is a bare image without one.
      layers = fmt::format(
          R"({{"name": "Image_Bg", {0}}}, {{"name": "Image_Show", {0}}},
             {{"name": "Image_Delay", "components": [{1}]}})",
          fmt::format(
              R"("components": [{}, {{"type": "ImagesProvider", "fields": {{"itemsRoot": "Pictures"}}}}])",
              image),
          image);
    }
    const Ref<SceneObject> layout = MakeTemplate(fmt::format(
        R"({{"name": "part", "children": [
          {{"name": "Pictures", "children": [{2}]}},
          {{"name": "Image_BarDelay", "components": [{0}]}},
          {{"name": "Image_Bar", "children": [{1}], "components": [{0}, {{"type": "UiRect", "fields": {{
              "pivot": [0, 0], "anchoredPosition": [30, 40], "sizeDelta": [100, 20]}}}}]}},
          {{"name": "Container_PointEnd", "active": false, "components": [{{"type": "UiRect", "fields": {{
              "pivot": [0, 0], "sizeDelta": [10, 30]}}}}]}},
          {{"name": "Text_Attach", "components": [{{"type": "TextMeshWrapper"}}]}}]}})",
        image, layers, pictures));
    return *SceneObject::Copy(*layout, panel);
  }

  static std::string Run(LuaUIComponent& widget, std::string_view script) {
    LuaState& lua = LuaDriver::Instance()->GetState();
    // Each call replaces the global, so a script speaks to the widget that was passed last. An
    // error comes back as the result, and a script that returns nothing gives an empty string.
    lua.Globals().Set("bar", Ref(widget));
    return test::RunCase(lua, script);
  }

  // "bar|trail", and "@" with the pixel of the bar that the marker shows.
  static std::string LookAt(const SceneObject& part) {
    const SceneObject& bar = *part.FindChild("Image_Bar");
    const SceneObject& marker = *part.FindChild("Container_PointEnd");
    const Ref<SceneObject> front = bar.FindChild("Image_Show");
    const auto show = [](const SceneObject& object) {
      const Vector3 scale = object.GetTransform().GetLocalScale();
      // A bar that scales has an XImageScaleFilling and shows as "0.25x1", its scale in x and y.
      // The others show their fill amount, after the name of the sprite if they have one.
      if (object.Get<XImageScaleFilling>()) return fmt::format("{:.3g}x{:.3g}", scale.x, scale.y);
      const auto& image = object.Require<Image>();
      return fmt::format("{}{:.3g}", image.GetSprite() ? image.GetSprite()->name + ":" : "",
                         image.GetFillAmount());
    };
    std::string look = front ? fmt::format("{}/{}|{}", show(*front), show(*bar.FindChild("Image_Bg")),
                                           show(*bar.FindChild("Image_Delay")))
                             : fmt::format("{}|{}", show(bar), show(*part.FindChild("Image_BarDelay")));
    // This is the marker's left edge. Half its width of 10 leads to its middle, and the bar begins
    // at 30, so an x of 45 reads as 45 + 5 - 30 = 20.
    const Vector2 place = UiRect::On(marker)->GetAnchoredPosition();
    if (marker.IsActive()) look += fmt::format("@{:.3g}", place.x + 5 - 30);
    return look;
  }

  // What it shows at once and in each frame in which that changes, and what its table hears.
  static std::string Watch(const SceneObject& part, int frames = 12) {
    std::string last = LookAt(part), all = last;
    for (int i = 0; i < frames; ++i) {
      Step();
      // Calls are noted before the look of the same frame, so "end 0.4|0" is what one frame
      // brings.
      for (const std::string& call : TakeCalls()) all += call.ends_with("NextTween()") ? " next" : " end";
      // Frames without a change leave no mark, so the length of the trail's wait cannot be read
      // from the result; LetTheirTrailWait measures it.
      if (LookAt(part) == last) continue;
      last = LookAt(part);
      all += ' ' + last;
    }
    return all;
  }
};

TEST_F(ProgressBars, ShowTheirValues) {
  // A tween of 0.2 s takes two frames. On the way to 0.4 the first shows 0.2 with the marker at
  // pixel 20; the second shows 0.4, tells the end and hides the marker. Later the trail follows in
  // two steps as well.
  const std::string run = "bar:ShowTweenAnimate(true) bar:SetTweenTime(0.2) ",
                    soon = "bar:SetBarDelayTime(0) ";
  // Values above 1 count whole bars. The plain bar shows what is left over, so 2.5 gives 0.5. The
  // layered one shows 3.4 as picture 4 at 0.4 over a full picture 3. The scaled one simply grows
  // to 1.5. With SetIsResetToZero a value of exactly 1 shows as empty, while 0.999 stays, and 0 /
  // 0 counts as 0.
  const struct {
    const char* widget;
    std::string script;
    const char* looks;
  } Cases[] = {
      {Plain, "bar:SetProgress(0.5)", "0.5|0.5"},
      {Plain, "bar:SetProgress(0.5) bar:SetProgress(0 / 0)", "0|0"},
      {Plain, "bar:SetIsResetToZero(true) bar:SetProgress(1)", "0|0"},
      {Plain, "bar:SetIsResetToZero(true) bar:SetProgress(0.999)", "0.999|0.999"},
      {Layered, "bar:SetProgress(3.4)", "4:0.4/3:1|0.4"},
      {Layered, "bar:SetIsResetToZero(true) bar:SetProgress(2)", "3:0/2:1|0"},
      {Scaled, "bar:SetProgress(0.25)", "0.25x1|0.25x1"},
      {Scaled, "bar:SetHorizontal(false) bar:SetProgress(1.5)", "1x1.5|1x1.5"},

      {Plain, run + "bar:SetProgress(0.4)", "0|0@0 0.2|0@20 end 0.4|0 0.4|0.2 0.4|0.4"},
      {Layered, run + "bar:SetProgress(2.4)",
       "0/0|0@0 2:0.2/1:1|0@20 end 3:0.4/2:1|0 3:0.4/2:1|0.2 3:0.4/2:1|0.4"},
      {Scaled, run + "bar:SetProgress(0.4)", "1x1|1x1@0 0.2x1|1x1@20 end 0.4x1|1x1 0.4x1|0.2x1 0.4x1|0.4x1"},
      {Scaled, run + soon + "bar:SetHorizontal(false) bar:SetProgress(0.4)",
       "1x1|1x1@0 1x0.2|1x0.2@20 end 1x0.4|1x0.4"},

      {Plain, run + "bar:SetProgress(0.8) bar:SetProgress(0.4)", "0|0@80 0.6|0@60 end 0.4|0 0.4|0.2 0.4|0.4"},
      {Plain, run + "bar:SetProgress(0.8) bar:DirectSetProgress(0.2)", "0.2|0.2@20 end 0.2|0.2"},
      {Plain, run + "bar:SetProgress(0.8) bar:ShowTweenAnimate(false)",
       "0|0@0 0.4|0@0 0.8|0@0 0.8|0.4@0 0.8|0.8@0"},
      {Plain, run + soon + "bar:SetIsResetToZero(true) bar:SetProgress(1)", "0|0@0 0.5|0.5@50 end 0|0"},
      {Plain, run + soon + "bar:SetProgress(0.8) bar:SetCanFillReduce(false) bar:SetProgress(0.4)",
       "0|0@80 0.9|0.2@90 0|0.4@100 end 0.4|0.4"},

      {Plain, run + "bar:SetProgress(2.5)", "0|0@0 0.25|0@25 end 0.5|0 0.5|0.25 0.5|0.5"},
      {Plain, run + "bar:SetMutipleTween(true) bar:SetProgress(2.5)",
       "0|0@0 0.25|0@25 next 0.5|0@50 next end 0.5|0 0.5|0.25 0.5|0.5"},
      {Plain, run + "bar:SetMutipleTween(true) bar:DirectSetProgress(1) bar:SetProgress(2.5)",
       "1|1@100 0.75|1@75 next 0.5|1@50 next next end 0.5|1 0.5|0.75 0.5|0.5"},
      {Plain, run + "bar:SetMutipleTween(true) bar:DirectSetProgress(1) bar:SetProgress(1)",
       "1|1@100 end 1|1"},
      {Plain, run + "bar:SetMutipleTween(true) bar:SetProgress(1 / 0)", "0|0@0 end 0|0"},
      {Layered, run + "bar:SetMutipleTween(true) bar:SetProgress(2.5)",
       "0/0|0@0 2:0.25/1:1|0@25 end 3:0.5/2:1|0 3:0.5/2:1|0.25 3:0.5/2:1|0.5"},
  };
  // With SetMutipleTween the plain bar runs the whole way: towards 2.5 the first frame reaches
  // 1.25 and shows 0.25, the second shows 0.5, and the two wholes give two "next". Without it the
  // same looks are half and all of the way to 0.5, and there is no "next".
  for (const auto& [widget, script, looks] : Cases) {
    SceneObject& part = AddPart(widget);
    // A value that is set during a tween starts from the target of the one before: after 0.8 and
    // then 0.4 the bar passes 0.6. If it may not shrink, it fills up from 0.8 by way of 0.9 before
    // it shows 0.4.
    EXPECT_EQ(Run(AddWidget<LuaUIComponent>(part, widget, "Bar"), script), "");
    EXPECT_EQ(Watch(part), looks) << widget << ": " << script;
  }
}

TEST_F(ProgressBars, TakeAllAlikeBeforeTheyAreFirstShown) {
  constexpr std::pair<const char*, const char*> Cases[] = {
      {Plain, "bar:SetProgress(0.25)"},
      {Plain, "bar:ShowTweenAnimate(true) bar:SetMutipleTween(true) bar:SetProgress(2.5)"},
      {Plain, "bar:ShowTweenAnimate(true) bar:SetIsResetToZero(true) bar:SetProgress(1)"},
      {Layered, "bar:SetProgress(3.4)"},
      {Layered, "bar:ShowTweenAnimate(true) bar:SetProgress(2.5)"},
      {Scaled, "bar:SetHorizontal(false) bar:SetProgress(0.4)"},
      {Scaled, "bar:ShowTweenAnimate(true) bar:SetProgress(1.5)"},
  };
  Step();  // starts the clock of the timers
  for (const auto& [widget, script] : Cases) {
    std::string looks[2];
    // The rounds differ only in whether the part is hidden while the script runs. Watch starts
    // once it is visible in both, so a tween asked for while hidden has to run its full course
    // after the part is shown.
    for (const bool isHidden : {false, true}) {
      SceneObject& part = AddPart(widget);
      part.FindChild("Container_PointEnd")->SetActive(true);
      part.FindChild("Image_Bar")->Require<Image>().SetFillOrigin(1);
      part.SetActive(!isHidden);
      auto& bar = AddWidget<LuaUIComponent>(part, widget, "Bar");
      EXPECT_EQ(Run(bar, fmt::format("{} bar:SetProgressText('40 %')", script)), "");
      part.SetActive(true);
      looks[isHidden] = Watch(part);
      EXPECT_EQ(part.FindChild("Text_Attach")->Require<TextMeshWrapper>().GetText(), "40 %");
    }
    EXPECT_EQ(looks[true], looks[false]) << widget << ": " << script;
  }
}

TEST_F(ProgressBars, HaveAMarkerWhereTheyEnd) {
  // The pixel counts from the left end of the bar. Filled from the other side, with origin 1, a
  // quarter ends at 75. A value of 1 is at 100 but 2 is at 0, as nothing is left over. The scaled
  // bar goes on to 125 and takes no notice of the origin.
  constexpr struct {
    const char* widget;
    int32_t fillOrigin;
    float value, pixel;
  } Cases[] = {{Plain, 0, 0.25f, 25},   {Plain, 1, 0.25f, 75}, {Plain, 0, 1, 100},
               {Plain, 0, 1.25f, 25},   {Plain, 0, 2, 0},      {Layered, 0, 1.25f, 25},
               {Scaled, 0, 1.25f, 125}, {Scaled, 1, 0.25f, 25}};
  for (const auto& [widget, fillOrigin, value, pixel] : Cases) {
    SceneObject& part = AddPart(widget);
    part.FindChild("Image_Bar")->Require<Image>().SetFillOrigin(fillOrigin);
    Run(AddWidget<LuaUIComponent>(part, widget, "Bar"), fmt::format("bar:SetProgress({})", value));
    // The marker's middle sits on the end of the bar: 5 is half its width, and 35 is the middle of
    // the bar, 40 + 10, less half the marker's height of 30.
    EXPECT_EQ(UiRect::On(*part.FindChild("Container_PointEnd"))->GetAnchoredPosition(),
              Vector2(30 + pixel - 5, 35))
        << widget << ": " << value;
  }
}

TEST_F(ProgressBars, LetTheirTrailWait) {
  constexpr struct {
    const char *widget, *script;
    // Counted from the frame that ends the tween, the frame in which the trail first moves.
    int frames;
  } Cases[] = {{Plain, "", 5}, {Layered, "", 3}, {Scaled, "", 5}, {Scaled, "bar:SetBarDelayTime(100)", 1}};
  Step();  // starts the clock of the timers
  for (const auto& [widget, script, frames] : Cases) {
    SceneObject& part = AddPart(widget);
    auto& bar = AddWidget<LuaUIComponent>(part, widget, "Bar");
    // A tween that takes no time is over in the first frame, so only the wait is left to measure.
    Run(bar, fmt::format("bar:ShowTweenAnimate(true) bar:SetTweenTime(0) {} bar:SetProgress(0.4)", script));
    Step();
    const std::string before = LookAt(part);
    Step(FrameSeconds, frames - 1);
    EXPECT_EQ(LookAt(part), before) << widget;
    Step();
    EXPECT_NE(LookAt(part), before) << widget;
  }
}

TEST_F(ProgressBars, MayHaveNothingButTheBar) {
  SceneObject& part = AddPart(Plain);
  for (const char* child : {"Image_BarDelay", "Container_PointEnd", "Text_Attach"})
    DestroyNow(*part.FindChild(child));
  auto& bar = AddWidget<LuaUIComponent>(part, Plain, "Bar");
  EXPECT_EQ(Run(bar,
                "bar:ShowTweenAnimate(true) bar:SetTweenTime(0) bar:SetProgress(0.4) "
                "bar:SetProgressText('40 %') bar:SetIsResetToZero(true) bar:SetPointEndFadeInTime(100)"),
            "");
  Step();
  EXPECT_EQ(part.FindChild("Image_Bar")->Require<Image>().GetFillAmount(), 0.4f);
  EXPECT_THAT(TakeCalls(), ElementsAre("Bar:OnProgressTweenCompleted()"));

  // The tween has begun but not moved when its bar is destroyed. Its end is told all the same.
  Run(bar, "bar:SetProgress(0.8)");
  DestroyNow(*part.FindChild("Image_Bar"));
  Step(FrameSeconds, 2);
  EXPECT_THAT(TakeCalls(), ElementsAre("Bar:OnProgressTweenCompleted()"));
  // A script that calls SetProgress gets the error itself, whereas the failure to add a widget
  // goes to the log, which therefore holds a single line.
  EXPECT_EQ(Run(bar, "bar:SetProgress(0.5)"), "case:1: \"part(Clone)\" has no child \"Image_Bar\"");
  AddWidget<LuaUIComponent>(part, Scaled, "Bar");
  EXPECT_THAT(TakeLog(), Lines("\"part(Clone)\" has no child \"Image_Bar\""));
}

TEST_F(ProgressBars, LetTheirScriptsDoAnythingAsTheyHear) {
  SceneObject& part = AddPart(Plain);
  auto& bar = AddWidget<LuaUIComponent>(part, Plain, "Bar");
  const auto answer = [&](std::string_view method, std::string_view deed) {
    // The new functions take the place of the recorded methods, so they call Record themselves and
    // lack the "Bar:". They are set after the tween was asked for and are still the ones it calls.
    bar.luaTable().Set(method, LuaDriver::Instance()->DoString<LuaFunctionRef>(
                                   fmt::format("return function() Record('{}') {} end", method, deed)));
  };
  Run(bar, "bar:ShowTweenAnimate(true) bar:SetTweenTime(0) bar:SetMutipleTween(true) bar:SetProgress(2.5)");
  answer("OnProgressNextTween", "error('ouch')");
  answer("OnProgressTweenCompleted",
         "if again then return LuaFacade.Destroy(bar.owner) end again = true bar:SetProgress(1.5)");
  // On the way to 2.5 two wholes pass. The end then asks for 1.5, which passes one more, and the
  // second end finds "again" set and destroys the owner. Each of the three OnProgressNextTween
  // fails and is logged, and the tween goes on regardless.
  Step(FrameSeconds, 9);
  EXPECT_THAT(TakeCalls(),
              ElementsAre("OnProgressNextTween()", "OnProgressNextTween()", "OnProgressTweenCompleted()",
                          "OnProgressNextTween()", "OnProgressTweenCompleted()"));
  EXPECT_THAT(TakeLog(), Lines("ouch", "ouch", "ouch"));
}
}  // namespace
