#include "platform/controls/slider.h"

#include <limits>

#include "platform/controls/panel_test.h"
#include "platform/controls/scrollbar.h"
#include "platform/scene/description.h"

namespace platform {
namespace {
struct Sliders : PanelTest {
  Sliders() {
    slider->SetFill(fill);
    slider->SetHandleObject(handle);
    UiRect::Of(handle).SetSizeDelta({40, 0});
    slider->valueChanged.Add(
        Delegate<void(float)>::Unowned([heard = heard](float value) { heard->push_back(value); }));
  }

  SceneObject& bar = Cover("bar", panel);
  const Ref<Image> image = bar.Add<Image>();
  SceneObject& fill = Cover("fill", bar);
  SceneObject& handle = Cover("handle", bar);
  const Ref<Slider> slider = bar.Add<Slider>();
  const std::shared_ptr<std::vector<float>> heard = std::make_shared<std::vector<float>>();
};

TEST_F(Sliders, FollowAFinger) {
  Everywhere([&] {
    slider->SetValue(0.5f);
    Tap(bar, {0.52f, 0.5f});
    EXPECT_EQ(slider->GetValue(), 0.5f) << "the handle lies there";
    Press(bar, {0.2f, 0.9f});
    EXPECT_NEAR(slider->GetValue(), 0.2f, 1e-3f);
    MoveTo(bar, {0.7f, 0.1f});
    EXPECT_NEAR(slider->GetValue(), 0.7f, 1e-3f);
    EXPECT_NEAR(UiRect::Of(fill).GetRect().width, 280, 1);
    Release();
    Press(bar, {0.72f, 0.5f});
    MoveTo(bar, {0.42f, 0.5f});
    EXPECT_NEAR(slider->GetValue(), 0.4f, 1e-3f) << "the finger holds the handle off its middle";
    slider->interactable = false;
    MoveTo(bar, {0.1f, 0.5f});
    EXPECT_NEAR(slider->GetValue(), 0.4f, 1e-3f);
    slider->interactable = true;
    Release();
  });
}

TEST_F(Sliders, GoWithTheFirstFinger) {
  Press(bar, {0.2f, 0.5f});
  Press(bar, {0.8f, 0.5f}, 1);
  MoveTo(bar, {0.9f, 0.5f}, 1);
  Release(1);
  MoveTo(bar, {0.3f, 0.5f});
  EXPECT_NEAR(slider->GetValue(), 0.3f, 1e-3f);
  EXPECT_EQ(heard->size(), 2u);
}

TEST_F(Sliders, BeginAtEachSide) {
  struct Case {
    SlideDirection direction;
    Vector2 quarter;
  };
  for (const auto& [direction, quarter] : {Case{SlideDirection::LeftToRight, {0.25f, 0.5f}},
                                           {SlideDirection::RightToLeft, {0.75f, 0.5f}},
                                           {SlideDirection::BottomToTop, {0.5f, 0.25f}},
                                           {SlideDirection::TopToBottom, {0.5f, 0.75f}}}) {
    slider->SetValue(1);
    slider->SetDirection(direction);
    Tap(bar, quarter);
    EXPECT_NEAR(slider->GetValue(), 0.25f, 1e-3f);
    EXPECT_NEAR(Distance(PixelOf(handle, {0.5f, 0.5f}), PixelOf(bar, quarter)), 0, 0.5f);
  }
}

TEST_F(Sliders, KeepTheirLimits) {
  constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
  struct Case {
    const char* what;
    std::function<void()> change;
    std::vector<float> heard;
  };
  const Case cases[] = {
      {"too much", [&] { slider->SetValue(7); }, {1}},
      {"the same", [&] { slider->SetValue(1); }, {}},
      {"no number", [&] { slider->SetValue(NaN); }, {}},
      {"wider limits", [&] { slider->SetMaxValue(10); }, {}},
      {"silently", [&] { slider->Set(5.5f, false); }, {}},
      {"whole numbers", [&] { slider->SetWholeNumbers(true); }, {6}},
      {"narrower ones", [&] { slider->SetMaxValue(3); }, {3}},
      {"no way at all",
       [&] {
         slider->SetMinValue(3), Tap(bar, {0.1f, 0.5f});
       },
       {}},
      {"crossed limits", [&] { slider->SetMinValue(9); }, {9}},
      {"between those", [&] { slider->SetValue(5); }, {}},
  };
  for (const auto& [what, change, expected] : cases) {
    heard->clear();
    change();
    EXPECT_EQ(*heard, expected) << what;
  }
  EXPECT_EQ(UiRect::Of(handle).GetAnchorMin(), Vector2());
}

TEST_F(PanelTest, AScrollbarHasAsManyValuesAsSteps) {
  panel.Add<Image>();
  const Ref<Scrollbar> scrollbar = panel.Add<Scrollbar>();
  scrollbar->SetHandleObject(Cover("handle", panel));
  scrollbar->SetSteps(3);
  Tap(panel, {0.6f, 0.5f});
  EXPECT_EQ(scrollbar->GetValue(), 0.5f);
  scrollbar->SetSize(1);
  Press(panel, {0.2f, 0.5f});
  MoveTo(panel, {0.8f, 0.5f});
  EXPECT_EQ(scrollbar->GetValue(), 0) << "there is no way to go";
}

TEST_F(Sliders, TakeTheirFieldsInAnyOrder) {
  const Ref<SceneObject> described = MakeTemplate(R"({"components": [{"type": "Slider", "fields": {
      "value": 25, "fill": "Fill", "minValue": 10, "maxValue": 20}}], "children": [{"name": "Fill"}]})");
  const Ref<SceneObject> copy = SceneObject::Copy(*described, panel);
  EXPECT_EQ(copy->Get<Slider>()->GetValue(), 20);
  EXPECT_EQ(UiRect::Of(*copy->FindChild("Fill")).GetAnchorMax(), Vector2(1, 1));
}
}  // namespace
}  // namespace platform
