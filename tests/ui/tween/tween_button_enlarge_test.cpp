#include "ui/tween/tween_button_enlarge.h"

#include "platform/input/touches.h"
#include "platform/scene/description.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "support/near.h"
#include "support/world_test.h"

namespace {
using namespace platform;

constexpr Vector2 OnButton{640, 360}, Beside{20, 20};

struct PressedButtons : test::WorldTest {
  PressedButtons() {
    canvas->GetOwner().Add<CanvasRaycaster>();
    Touches::Instance();
  }

  // In the middle of the screen, for as long as the next one does not come.
  void AddButton(std::string_view fields = "{}", std::string_view further = "") {
    if (button) DestroyNow(button);
    const std::string description = fmt::format(
        R"({{"components": [{{"type": "UiRect", "fields": {}}}, {{"type": "Image"}}, {{"type": "ButtonWrapper"}}{},
             {{"type": "TweenButtonEnlarge", "fields": {{"button": ""}}}}]}})",
        fields, further);
    button = SceneObject::Copy(*MakeTemplate(description), canvas->GetOwner());
  }

  // Steps: p(ress), o(ut), i(n), l(ift), each followed by a second, in which all movement ends.
  void Play(std::string_view steps) const {
    Touches& touches = Touches::Instance();
    for (const char step : steps) {
      if (step == 'p') touches.Press(0, OnButton);
      if (step == 'o') touches.Move(0, Beside);
      if (step == 'i') touches.Move(0, OnButton);
      if (step == 'l') touches.Release(0);
      Step(0.1, 10);
    }
  }

  float GetScale() const { return button->GetTransform().GetLocalScale().x; }

  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  Ref<SceneObject> button;
};

TEST_F(PressedButtons, AreLargeWhileTheFingerIsOnThem) {
  const auto lock = [this] { button->Get<ButtonWrapper>()->interactable = false; };
  const auto lockPanel = [this] { canvas->GetOwner().Add<CanvasGroup>()->interactable = false; };
  struct Case {
    std::string_view steps;
    float scale;
    std::function<void()> prepare = [] {};
  };
  const Case cases[] = {
      {"p", 1.1f}, {"pl", 1},  {"po", 1},      {"poi", 1.1f},    {"pol", 1},
      {"poil", 1}, {"pli", 1}, {"p", 1, lock}, {"poi", 1, lock}, {"p", 1, lockPanel},
  };
  for (const auto& [steps, scale, prepare] : cases) {
    AddButton();
    prepare();
    Play(steps);
    EXPECT_FLOAT_EQ(GetScale(), scale) << steps;
    Touches::Instance().Cancel(0);
    Step();
  }
}

TEST_F(PressedButtons, GrowFastShrinkSlowlyAndStillClick) {
  AddButton();
  int clicks = 0;
  button->Get<ButtonWrapper>()->clicked.Add(Action<>::Unowned([&] { ++clicks; }));
  Touches::Instance().Press(0, OnButton);
  Step(0.05, 2);
  EXPECT_GT(GetScale(), 1.05f);  // it is fast at first
  Step(0.05, 2);
  EXPECT_FLOAT_EQ(GetScale(), 1.1f);
  Touches::Instance().Release(0);
  Step(0.1, 5);
  EXPECT_GT(GetScale(), 1);
  Step(0.1, 2);
  EXPECT_EQ(GetScale(), 1);
  EXPECT_EQ(clicks, 1);
}

TEST_F(PressedButtons, AreMovedToAPivotInTheirMiddleUnlessTheyAreLarge) {
  struct Case {
    std::string_view fields;
    Placement placement;
    bool grows;
  };
  const Quaternion turn = Quaternion::FromEuler({0, 0, 30});
  const Case cases[] = {
      {R"({"sizeDelta": [400, 60]})", {}, true},
      {R"({"sizeDelta": [401, 60]})", {}, false},
      {R"({"sizeDelta": [60, 201]})", {{}, {}, {1, 2, 1}}, false},
      {R"({"sizeDelta": [60, 200]})", {{7, 5, 0}, turn, {1, 2, 1}}, true},
      {R"({"sizeDelta": [-900, 60], "anchorMin": [0, 0], "anchorMax": [1, 0]})",
       {{7, 5, 0}, turn, {0.5f, 0.5f, 1}},
       true},
  };
  for (const auto& [fields, placement, grows] : cases) {
    SCOPED_TRACE(fields);
    AddButton(fields);
    DestroyNow(button->Get<TweenButtonEnlarge>());
    const Ref<UiRect> rect = button->Get<UiRect>();
    rect->SetPivot({0.25f, 0});
    button->GetTransform().SetLocalPlacement(placement);
    const std::array before = rect->GetWorldCorners();
    button->Add<TweenButtonEnlarge>();
    EXPECT_EQ(rect->GetPivot(), grows ? Vector2(0.5f, 0.5f) : Vector2(0.25f, 0));
    const std::array after = rect->GetWorldCorners();
    for (size_t i = 0; i < before.size(); ++i) EXPECT_THAT(after[i], test::IsNear(before[i], 1e-3f));
  }
}

// One that is hidden in the midst of it keeps its size, unless the tween was there first.
TEST_F(PressedButtons, HiddenOnesGoBackOnlyWithATweenOfTheLayout) {
  for (const std::string_view tween : {"", R"(, {"type": "ScaleTween"})"}) {
    AddButton("{}", tween);
    Touches::Instance().Press(0, OnButton);
    Step(0.05, 2);
    button->SetActive(false);
    EXPECT_EQ(GetScale() == 1, !tween.empty());
    Touches::Instance().Release(0);
    Step();
  }
}
}  // namespace
