#include "ui/tween/tween_button_enlarge.h"

#include <cmath>

#include "foundation/system/engine_prop_utils.h"
#include "platform/input/touches.h"
#include "platform/scene/description.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "support/near.h"
#include "support/world_test.h"
#include "ui/tween/object_tweens.h"

namespace {
using namespace platform;

constexpr Vector2 OnButton{640, 360}, Beside{20, 20};

struct PressedButtons : test::WorldTest {
  PressedButtons() {
    canvas->GetOwner().Add<CanvasRaycaster>();
    Touches::Instance();
  }

  // In the middle of the screen, for as long as the next one does not come. No finger is down then.
  void AddButton(std::string_view further = "") {
    Touches::Instance().Cancel(0);
    Step();
    if (button) DestroyNow(button);
    const std::string description = fmt::format(
        R"({{"components": [{{"type": "Image"}}, {{"type": "ButtonWrapper"}}{},
             {{"type": "TweenButtonEnlarge", "fields": {{"button": ""}}}}]}})",
        further);
    button = SceneObject::Copy(*MakeTemplate(description), canvas->GetOwner());
  }

  // Steps: p(ress), b(eside, another press), o(ut), i(n), l(ift), k (the button is locked). Scripts have it
  // g(row) to its size, t(hrob), or s(top) that, and z(ero) hides it until it has its u(sual) size. After
  // each come so many frames. In ten all movement ends.
  void Play(std::string_view steps, int frames = 10) const {
    Touches& touches = Touches::Instance();
    const auto tween = [this] { return button->GetOrAdd<VUzidObjectTweenScale>(); };
    for (const char step : steps) {
      if (step == 'p') touches.Press(0, OnButton);
      if (step == 'b') touches.Press(0, Beside);
      if (step == 'o') touches.Move(0, Beside);
      if (step == 'i') touches.Move(0, OnButton);
      if (step == 'l') touches.Release(0);
      if (step == 'k') button->Get<ButtonWrapper>()->interactable = false;
      if (step == 'g') tween()->Start(0.2f, 1, 0.4f, ui::WrapMode::Once);
      if (step == 't') tween()->Start(1, 1.3f, 0.4f, ui::WrapMode::PingPong);
      if (step == 's') tween()->SetTweening(false);
      if (step == 'z') button->GetTransform().SetLocalScale({0, 1, 1});
      if (step == 'u') button->GetTransform().SetLocalScale(Vector3::One);
      Step(0.1, frames);
    }
  }

  float GetScale() const { return button->GetTransform().GetLocalScale().x; }

  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  Ref<SceneObject> button;
};

TEST_F(PressedButtons, AreLargeWhileTheFingerIsOnThem) {
  const auto lockPanel = [this] { canvas->GetOwner().Add<CanvasGroup>()->interactable = false; };
  const auto widen = [this] {
    DestroyNow(button->Get<TweenButtonEnlarge>());
    UiRect::Of(*button).SetSizeDelta({401, 60});
    button->Add<TweenButtonEnlarge>();
  };
  // It gets its click on the way from a small size to its own.
  const auto popIn = [this](const std::function<void()>& begin) {
    return [this, begin] {
      DestroyNow(button->Get<TweenButtonEnlarge>());
      button->GetTransform().SetLocalScale(Vector3::One * 0.2f);
      begin();
      button->Add<TweenButtonEnlarge>();
    };
  };
  const auto hidden = popIn([this] { button->GetTransform().SetLocalScale({}); });
  const auto byTween = popIn([this] { ScaleTween::Begin(*button, 0.5f, Vector3::One); });
  const auto byScript = popIn([this] {
    EnginePropUtils::Instance().deltaTime = 0.1f;
    button->Add<VUzidObjectTweenScale>()->Start(0.2f, 1, 0.5f, ui::WrapMode::Once);
  });
  const auto swelling = popIn([this] {
    EnginePropUtils::Instance().deltaTime = 0.1f;
    button->Add<VUzidObjectTweenScale>()->Start(1, 1.3f, 0.5f, ui::WrapMode::Once);
  });
  struct Case {
    std::string_view steps;
    float scale;
    std::function<void()> prepare = [] {};
  };
  const Case cases[] = {
      {"p", 1.1f},
      {"pl", 1},
      {"po", 1},
      {"poi", 1.1f},
      {"pol", 1},
      {"poil", 1},
      {"plbi", 1},
      {"kp", 1},
      {"kpoi", 1},
      {"pklbi", 1},
      {"p", 1, widen},
      {"p", 1, lockPanel},
      {"p", 1.1f, byTween},
      {"pl", 1, byTween},
      {"pl", 1, byScript},
      {"plp", 1.1f, byScript},
      {"upl", 1, hidden},
      {"gpl", 1, swelling},
  };
  for (const auto& [steps, scale, prepare] : cases) {
    AddButton();
    prepare();
    Play(steps);
    EXPECT_FLOAT_EQ(GetScale(), scale) << steps;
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

  for (int tap = 0; tap < 5; ++tap) {
    Touches::Instance().Press(0, OnButton);
    Step(0.05);
    Touches::Instance().Release(0);
    Step(0.05);
  }
  Step(0.1, 10);
  EXPECT_EQ(GetScale(), 1) << "it does not grow with each quick tap";
}

// Such as a hint that pulses until the tap, or a tab that is small until it is chosen.
TEST_F(PressedButtons, ComeBackToTheSizeThatTheyBeganWith) {
  EnginePropUtils::Instance().deltaTime = 0.1f;
  const auto resize = [this](float scale) {
    return [this, scale] { button->GetTransform().SetLocalScale(Vector3::One * scale); };
  };
  const auto lead = [this](float from, float to, ui::WrapMode mode) {
    return [=, this] { button->GetOrAdd<VUzidObjectTweenScale>()->Start(from, to, 0.3f, mode); };
  };
  const auto stop = [this] { button->Get<VUzidObjectTweenScale>()->SetTweening(false); };
  const std::pair<std::function<void()>, std::function<void()>> habits[] = {
      {lead(1, 1.3f, ui::WrapMode::PingPong), stop},
      {resize(0.8f), resize(1)},
      {resize(0.8f), lead(0.8f, 1, ui::WrapMode::Once)},
  };
  for (const auto& [before, click] : habits) {
    for (int frames = 1; frames < 6; ++frames) {
      AddButton();
      button->Get<ButtonWrapper>()->clicked.Add(Action<>::Unowned(click));
      before();
      Play("pl", frames);
      Step(0.1, 10);
      EXPECT_EQ(GetScale(), 1) << "after " << frames;
    }
  }
}

// In whatever order fingers and scripts do such things. The last tap stops the script's tween.
TEST_F(PressedButtons, ComeBackToTheirSize) {
  EnginePropUtils::Instance().deltaTime = 0.1f;
  constexpr std::string_view Steps = "plgtszu";
  constexpr size_t Length = 4;
  const auto orders = static_cast<size_t>(std::pow(Steps.size(), Length));
  for (size_t order = 0; order < orders && !HasFailure(); ++order) {
    std::string steps;
    for (size_t rest = order; steps.size() < Length; rest /= Steps.size())
      steps += Steps[rest % Steps.size()];
    AddButton();
    button->Get<ButtonWrapper>()->clicked.Add(Action<>::Unowned([this] { Play("s", 0); }));
    Play(steps, 2);
    Play("lupl", 1);
    Step(0.1, 10);
    EXPECT_FLOAT_EQ(GetScale(), 1) << steps;
  }
}

TEST_F(PressedButtons, AreMovedToAPivotInTheirMiddleUnlessTheyAreLarge) {
  struct Case {
    const char* what;
    Vector2 sizeDelta;
    Placement placement;
    bool grows;
    Vector2 anchorMax{0, 0};
  };
  const Quaternion turn = Quaternion::FromEuler({0, 0, 30});
  const Case cases[] = {
      {"as wide as may be", {400, 60}, {}, true},
      {"wider", {401, 60}, {}, false},
      {"as high as may be, and turned", {60, 200}, {{7, 5, 0}, turn, {1, 2, 1}}, true},
      {"higher", {60, 201}, {{}, {}, {1, 2, 1}}, false},
      {"as wide as the screen, but for a margin",
       {-900, 60},
       {{7, 5, 0}, turn, {0.5f, 0.5f, 1}},
       true,
       {1, 0}},
  };
  for (const auto& [what, sizeDelta, placement, grows, anchorMax] : cases) {
    SCOPED_TRACE(what);
    UiRect& rect = UiRect::Of(*SceneObject::Create("button", canvas->GetOwner()));
    rect.SetAnchorMin({0, 0});
    rect.SetAnchorMax(anchorMax);
    rect.SetPivot({0.25f, 0});
    rect.SetSizeDelta(sizeDelta);
    rect.GetTransform().SetLocalPlacement(placement);
    const std::array before = rect.GetWorldCorners();
    rect.GetOwner().Add<TweenButtonEnlarge>();
    EXPECT_EQ(rect.GetPivot(), grows ? Vector2(0.5f, 0.5f) : Vector2(0.25f, 0));
    const std::array after = rect.GetWorldCorners();
    for (size_t i = 0; i < before.size(); ++i) EXPECT_THAT(after[i], test::IsNear(before[i], 1e-3f));
  }
}

// One that is hidden while it is pressed stays large, unless the tween was there first. Later a finger that
// only slides over it changes nothing.
TEST_F(PressedButtons, HiddenOnesGoBackOnlyWithATweenOfTheLayout) {
  for (const std::string_view tween : {"", R"(, {"type": "ScaleTween"})"}) {
    AddButton(tween);
    Touches::Instance().Press(0, OnButton);
    Step(0.05, 2);
    button->SetActive(false);
    Play("l");
    button->SetActive(true);
    Play("bi");
    EXPECT_FLOAT_EQ(GetScale(), tween.empty() ? 1.1f : 1);
  }
}
}  // namespace
