#include "platform/controls/scroll_rect.h"

#include <limits>

#include "platform/controls/panel_test.h"
#include "platform/core/clock.h"
#include "platform/input/mouse.h"
#include "support/allocations.h"

namespace platform {
namespace {
// Content of 400 x 1200 in the panel, which hangs from its upper edge, and a bar across the lower half of it.
struct ScrollRects : PanelTest {
  ScrollRects() {
    UiRect& rect = UiRect::Of(content);
    rect.SetPivot({0.5f, 1});
    rect.SetAnchorMin({0, 1});
    rect.SetSizeDelta({0, 1200});
    view->content = content;
    bar->SetDirection(SlideDirection::BottomToTop);
    bar->SetHandleObject(handle);
    view->SetVerticalScrollbar(bar);
    view->valueChanged.Add(Delegate<void(Vector2)>::Unowned(
        [heard = heard](Vector2 position) { heard->push_back(position.y); }));
    Step();
  }

  const Ref<Image> ground = panel.Add<Image>();
  const Ref<ScrollRect> view = panel.Add<ScrollRect>();
  SceneObject& content = Cover("content", panel);
  SceneObject& track = [this]() -> SceneObject& {
    SceneObject& object = Cover("track", panel);
    UiRect::Of(object).SetAnchorMax({1, 0.5f});
    return object;
  }();
  const Ref<Image> trackGround = track.Add<Image>();
  const Ref<Scrollbar> bar = track.Add<Scrollbar>();
  SceneObject& handle = Cover("handle", track);
  const std::shared_ptr<std::vector<float>> heard = std::make_shared<std::vector<float>>();
};

TEST_F(ScrollRects, FollowAFingerAndTheirBar) {
  view->inertia = false;
  Everywhere([&] {
    view->SetNormalizedPosition({0, 1});
    Step();
    EXPECT_NEAR(bar->GetSize(), 1 / 3.0f, 1e-3f);
    EXPECT_NEAR(bar->GetValue(), 1, 1e-3f);
    heard->clear();
    Press(panel, {0.5f, 0.6f});
    MoveTo(panel, {0.5f, 0.8f});
    EXPECT_NEAR(view->GetNormalizedPosition().y, 0.9f, 1e-3f);
    EXPECT_NEAR(bar->GetValue(), 0.9f, 1e-3f);
    EXPECT_EQ(heard->size(), 1u);
    Release();
    Tap(track, {0.5f, 0.01f});
    EXPECT_NEAR(view->GetNormalizedPosition().y, 0, 1e-3f);
    EXPECT_EQ(heard->size(), 2u);
    Press(track, {0.5f, 0.1f});
    MoveTo(track, {0.5f, 0.1f + 1 / 3.0f});
    EXPECT_NEAR(view->GetNormalizedPosition().y, 0.5f, 1e-3f) << "half the way that its handle leaves";
    Release();
  });
}

TEST_F(ScrollRects, GoWithTheFirstFinger) {
  view->inertia = false;
  const auto place = [&] { return UiRect::Of(content).GetAnchoredPosition().y; };
  Press(panel, {0.5f, 0.6f});
  MoveTo(panel, {0.5f, 0.7f});
  Press(panel, {0.5f, 0.9f}, 1);
  MoveTo(panel, {0.5f, 0.7f}, 1);
  EXPECT_NEAR(place(), 40, 0.1f);
  Release(1);
  MoveTo(panel, {0.5f, 0.8f});
  EXPECT_NEAR(place(), 80, 0.1f);
}

TEST_F(ScrollRects, ForgetTheFingerWhenTheyAreHidden) {
  const auto place = [&] { return UiRect::Of(content).GetAnchoredPosition().y; };
  Press(panel, {0.5f, 0.6f});
  MoveTo(panel, {0.5f, 0.8f});
  panel.SetActive(false);
  Release();
  panel.SetActive(true);
  Step();
  EXPECT_EQ(place(), 80);
  Press(panel, {0.5f, 0.6f});
  MoveTo(panel, {0.5f, 0.7f});
  EXPECT_NEAR(place(), 120, 0.1f);
}

TEST_F(ScrollRects, GlideAndSpringBack) {
  struct Case {
    const char* what;
    ScrollMovement movement;
    bool inertia;
    float from, to;    // where the finger pulls, of the panel's height
    float held, left;  // the content's place under the finger, and at last
  };
  for (const auto& [what, movement, inertia, from, to, held, left] :
       {Case{"elastic", ScrollMovement::Elastic, false, 0.9f, 0.4f, -86, 0},
        {"clamped", ScrollMovement::Clamped, false, 0.9f, 0.4f, 0, 0},
        {"free", ScrollMovement::Free, false, 0.9f, 0.4f, -200, -200},
        {"gliding", ScrollMovement::Elastic, true, 0.6f, 0.8f, 80, 465}}) {
    SCOPED_TRACE(what);
    view->SetNormalizedPosition({0, 1});
    view->movement = movement;
    view->inertia = inertia;
    Press(panel, {0.5f, from});
    MoveTo(panel, {0.5f, to});
    EXPECT_NEAR(UiRect::Of(content).GetAnchoredPosition().y, held, 1);
    Release();
    Clock::SetTimeScale(0);
    Step(0.02f, 300);
    EXPECT_NEAR(UiRect::Of(content).GetAnchoredPosition().y, left, 1);
    heard->clear();
    EXPECT_EQ(test::CountAllocations([] { Step(0.02f); }), 0u);
    EXPECT_EQ(heard->size(), 0u);
  }
  view->velocity = {0, 500};
  view->SetNormalizedPosition({0, 1});
  Step();
  EXPECT_NEAR(UiRect::Of(content).GetAnchoredPosition().y, 0, 0.1f) << "who places it stops it";
  view->velocity = {0, 500};
  Press(panel, {0.5f, 0.6f});
  EXPECT_NEAR(UiRect::Of(content).GetAnchoredPosition().y, 0, 0.1f) << "so does a touch";
}

TEST_F(ScrollRects, AnswerTheWheelAndNewContent) {
  view->SetNormalizedPosition({0, std::numeric_limits<float>::infinity()});
  view->scrollSensitivity = 40;
  Mouse::Instance().MoveTo(PixelOf(panel, {0.5f, 0.6f}));
  Mouse::Instance().Turn(-2);
  Step();
  EXPECT_NEAR(view->GetNormalizedPosition().y, 0.9f, 1e-3f);
  UiRect::Of(content).SetSizeDelta({0, 300});
  Step(0.02f, 300);
  EXPECT_NEAR(UiRect::Of(content).GetAnchoredPosition().y, 0, 1) << "what fits hangs from its edge";
  EXPECT_NEAR(bar->GetSize(), 1, 1e-3f);

  view->vertical = false;
  UiRect::Of(content).SetSizeDelta({400, 300});
  view->SetNormalizedPosition({0, 0});
  Mouse::Instance().Turn(-1);
  Step();
  EXPECT_NEAR(view->GetNormalizedPosition().x, 0.1f, 1e-3f);
  view->movement = ScrollMovement::Clamped;
  Mouse::Instance().Turn(-100);
  Step();
  EXPECT_EQ(view->GetNormalizedPosition().x, 1);

  view->movement = ScrollMovement::Elastic;
  UiRect::Of(content).SetAnchoredPosition({0, 77});
  Step();
  EXPECT_EQ(view->velocity, Vector2()) << "only its owner moves it up and down";
}
}  // namespace
}  // namespace platform
