/*
 * Checks a scrolling view: dragging, gliding, springing back, its scrollbars, the wheel, and what
 * its listeners may do to it. The fixture hangs tall content in the panel and ties a vertical bar
 * to the view, while a listener records each reported vertical position. Content 1200 high in a
 * view of 400 leaves 800 units of travel. An anchored y of 0 is thus the normalized position 1,
 * and 800 is 0. Tests act by finger, mouse or call, run frames, and compare either measure.
 */
#include "platform/controls/scroll_rect.h"

#include <cmath>
#include <limits>

#include "platform/controls/panel_test.h"
#include "platform/core/clock.h"
#include "platform/input/mouse.h"
#include "platform/ui/layout/layout_element.h"
#include "platform/ui/layout/line_group.h"
#include "support/allocations.h"

namespace platform {
namespace {
// Content of 400 x 1200 in the panel, which hangs from its upper edge, and a bar across the lower half of it.
struct ScrollRects : PanelTest {
  ScrollRects() {
    UiRect& rect = UiRect::Of(content);
    rect.SetPivot({0.5f, 1});
    // Both vertical anchors are now at the upper edge, so the size delta below is the full height.
    rect.SetAnchorMin({0, 1});
    rect.SetSizeDelta({0, 1200});
    view->content = content;
    bar->SetDirection(SlideDirection::BottomToTop);
    bar->SetHandleObject(handle);
    view->SetVerticalScrollbar(bar);
    view->valueChanged.Add(Delegate<void(Vector2)>::Unowned(
        [heard = heard](Vector2 position) { heard->push_back(position.y); }));
    // Lets the view and its bar settle before a test starts.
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
  // Without inertia the content stays where the finger leaves it.
  view->inertia = false;
  Everywhere([&] {
    view->SetNormalizedPosition({0, 1});
    Step();
    EXPECT_NEAR(bar->GetSize(), 1 / 3.0f, 1e-3f);
    EXPECT_NEAR(bar->GetValue(), 1, 1e-3f);
    heard->clear();
    Press(panel, {0.5f, 0.6f});
    MoveTo(panel, {0.5f, 0.8f});
    // The finger moves 0.2 * 400 = 80 units, a tenth of the 800 there are to travel.
    EXPECT_NEAR(view->GetNormalizedPosition().y, 0.9f, 1e-3f);
    EXPECT_NEAR(bar->GetValue(), 0.9f, 1e-3f);
    EXPECT_EQ(heard->size(), 1u);
    Release();
    // The handle is near the top, so this tap beside it sends the content to the end. The drag and
    // the tap report one event each, although view and bar move one another.
    Tap(track, {0.5f, 0.01f});
    EXPECT_NEAR(view->GetNormalizedPosition().y, 0, 1e-3f);
    EXPECT_EQ(heard->size(), 2u);
    // The handle now fills the lowest third of the track, so this press grabs it without moving
    // it.
    Press(track, {0.5f, 0.1f});
    const auto changes = std::make_shared<int>(0);
    // Kept in a variable, as Remove needs the same delegate again.
    const auto count = Action<float>::Unowned([changes](float) { ++*changes; });
    bar->valueChanged.Add(count);
    // The handle takes a third of the track and leaves two thirds free, so moving it by one third
    // is half of its way.
    MoveTo(track, {0.5f, 0.1f + 1 / 3.0f});
    EXPECT_EQ(*changes, 1);
    bar->valueChanged.Remove(count);
    EXPECT_NEAR(view->GetNormalizedPosition().y, 0.5f, 1e-3f) << "half the way that its handle leaves";
    Release();
  });
}

TEST_F(ScrollRects, GoWithTheFirstFinger) {
  view->inertia = false;
  const auto place = [&] { return UiRect::Of(content).GetAnchoredPosition().y; };
  Press(panel, {0.5f, 0.6f});
  MoveTo(panel, {0.5f, 0.7f});
  // While the first finger holds the content, a second must neither move it nor, when lifted, end
  // the drag.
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
  // Pulls the content down past its upper end, where the view resists.
  MoveTo(panel, {0.5f, 0.2f});
  EXPECT_LT(place(), -50);
  panel.SetActive(false);
  Step();
  panel.SetActive(true);
  MoveTo(panel, {0.5f, 0.9f});
  Step(0.02f, 300);
  EXPECT_NEAR(place(), 0, 0.1f) << "it springs back, whatever that finger does";
  Release();
  Press(panel, {0.5f, 0.6f});
  MoveTo(panel, {0.5f, 0.2f});
  panel.SetActive(false);
  // Here the finger is lifted while the view is hidden. The view must not wait for that release,
  // and the next drag has to start afresh: 0.1 * 400 = 40 units.
  Release();
  panel.SetActive(true);
  Step(0.02f, 300);
  Press(panel, {0.5f, 0.6f});
  MoveTo(panel, {0.5f, 0.7f});
  EXPECT_NEAR(place(), 40, 0.1f);
}

TEST_F(ScrollRects, GlideAndSpringBack) {
  struct Case {
    const char* what;
    ScrollMovement movement;
    bool inertia;
    float from, to;    // where the finger pulls, of the panel's height
    float held, left;  // the content's place under the finger, and at last
  };
  // The first three pull 0.5 * 400 = 200 units down past the end: the elastic view yields by 86
  // and springs back, the clamped one stays, the free one keeps all 200. The last one is let go at
  // 80 and glides on to 465.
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
    // With the game's time stopped, gliding and springing back have to go on. The 300 frames make
    // six seconds, enough to come to rest.
    Clock::SetTimeScale(0);
    Step(0.02f, 300);
    EXPECT_NEAR(UiRect::Of(content).GetAnchoredPosition().y, left, 1);
    heard->clear();
    // A view at rest neither allocates nor reports.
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

TEST_F(ScrollRects, MoveByTheFormulas) {
  constexpr float Seconds = 0.01f;
  const auto place = [&] { return UiRect::Of(content).GetAnchoredPosition().y; };
  // Leaves 1600 units of travel, so a glide of about 1000 / ln(1 / 0.135) = 499 units ends well
  // before the edge.
  UiRect::Of(content).SetSizeDelta({0, 2000});
  view->velocity = {0, 1000};
  Step(Seconds, 100);
  // Speed falls to 0.135 of itself per second, so 1000 becomes 135 after 100 frames of 0.01
  // seconds.
  EXPECT_NEAR(view->velocity.y, 135, 0.1f);
  EXPECT_NEAR(place(), 865 / std::log(1 / 0.135f), 5) << "the integral of its speed";
  // ln(1000) / ln(1 / 0.135) is about 3.45 seconds, or 345 frames. After 344 the speed is still
  // just above 1; by 346 it has dropped below and is set to 0.
  Step(Seconds, 244);
  EXPECT_GT(view->velocity.y, 1);
  Step(Seconds, 2);
  EXPECT_EQ(view->velocity.y, 0) << "after ln(1000) / ln(1 / 0.135) seconds";

  UiRect::Of(content).SetAnchoredPosition({0, -100});
  for (int frame = 1; frame < 30; ++frame) {
    Step(Seconds);
    // Time measured in units of half the elasticity. When it reaches 1, the content is still at
    // -100 * 2 / e, about -74.
    const float periods = 2 / view->elasticity * Seconds * static_cast<float>(frame);
    EXPECT_NEAR(place(), -100 * (1 + periods) * std::exp(-periods), 3) << "a spring of critical damping";
    // Critical damping comes back without swinging past the edge.
    EXPECT_LE(place(), 0);
  }
  Step(Seconds, 100);
  EXPECT_NEAR(place(), 0, 0.1f);

  view->velocity = {0, 500};
  const float before = place();
  // Setting the position that the content already has must not stop it, unlike a real move. The
  // frame of no length then changes nothing either.
  view->SetVerticalNormalizedPosition(view->GetNormalizedPosition().y);
  Step(0);
  EXPECT_EQ(view->velocity.y, 500) << "it lay there already";
  EXPECT_EQ(place(), before);
  view->movement = ScrollMovement::Clamped;
  // Pushes against the upper end in each frame; a clamped view must not show even a short
  // excursion.
  view->velocity = {0, -500};
  for (int frame = 0; frame < 10; ++frame) {
    Step();
    EXPECT_NEAR(place(), 0, 1e-3f);
  }
  // Goes to the touches directly, since the helper MoveTo would run a frame of normal length. The
  // drag has to move the content in a frame of zero seconds, and no speed may be derived from it.
  Touches::Instance().Press(0, PixelOf(panel, {0.5f, 0.6f}));
  Step();
  Touches::Instance().Move(0, PixelOf(panel, {0.5f, 0.8f}));
  Step(0);
  EXPECT_NEAR(place(), 80, 0.1f);
  EXPECT_EQ(view->velocity.y, 0);
}

// Only the way between view and content counts, not where the panel stands.
TEST_F(ScrollRects, TellOfAllThatMovesTheirContent) {
  SceneObject& sheet = Cover("sheet", panel);
  // Puts an object between view and content, so that the content can be moved through its parent
  // as well.
  content.SetParent(sheet, Keep::Local);
  Step();
  const struct {
    const char* what;
    std::function<void()> change;
    size_t events;
  } Cases[] = {
      {"a panel that moves",
       [&] {
         panel.GetTransform().SetLocalPosition({77.7f, 3.3f, 1});
       },
       0},
      {"a panel without size",
       [&] {
         panel.GetTransform().SetLocalScale({0, 0, 1});
       },
       0},
      {"a sheet that moves",
       [&] {
         sheet.GetTransform().SetLocalPosition({0, 10, 0});
       },
       1},
      {"content that grows",
       [&] {
         content.GetTransform().SetLocalScale({1, 2, 1});
       },
       1},
      {"a smaller view",
       [&] {
         UiRect::Of(panel).SetSize({400, 300});
       },
       1},
  };
  // Changes add up: the panel keeps its scale of zero from the second case on, so the later events
  // can be right only if the view does not measure in world units. The frames after each check let
  // the content settle before the next change.
  for (const auto& [what, change, events] : Cases) {
    heard->clear();
    change();
    Step();
    EXPECT_EQ(heard->size(), events) << what;
    Step(0.02f, 300);
  }
  // The panel needs a real size again before the content is moved out of it with its world
  // placement kept.
  panel.GetTransform().SetLocalScale({1, 1, 1});
  const Vector2 position = view->GetNormalizedPosition();
  content.SetParent(canvas->GetOwner(), Keep::World);
  EXPECT_NEAR(view->GetNormalizedPosition().y, position.y, 1e-3f) << "beside the view";
}

TEST_F(ScrollRects, KnowTheSizeThatLayoutsWillGive) {
  panel.SetActive(false);
  SceneObject& column = Cover("column", panel);
  column.Add<VerticalGroup>();
  SceneObject& text = *SceneObject::Create("text", column);
  // The content's height comes from the layout, which has not run while the panel was inactive.
  text.Add<LayoutElement>()->SetMinimumSize({400, 800});
  view->content = text;
  panel.SetActive(true);
  // No frame passes between switching the panel on and this call, so the layout must be brought up
  // to date within it. The bar then shows 400 / 800.
  view->SetVerticalNormalizedPosition(0);
  EXPECT_EQ(bar->GetSize(), 0.5f);
}

TEST_F(ScrollRects, HideBarsThatNobodyNeeds) {
  SceneObject& frame = Cover("frame", panel);
  // Pivot and anchors share one point, so each part sits in that corner of the frame and grows
  // from there.
  const auto addPart = [](std::string_view name, SceneObject& parent, Vector2 pivot,
                          Vector2 size) -> UiRect& {
    UiRect& rect = UiRect::Of(*SceneObject::Create(name, parent));
    rect.SetPivot(pivot);
    rect.SetAnchorMin(pivot);
    rect.SetAnchorMax(pivot);
    rect.SetSize(size);
    rect.SetAnchoredPosition({0, 0});
    return rect;
  };
  UiRect& window = addPart("window", frame, {0, 1}, {400, 400});
  UiRect& sheet = addPart("sheet", window.GetOwner(), {0, 1}, {400, 400});
  UiRect& flat = addPart("flat", frame, {0, 0}, {400, 20});
  UiRect& upright = addPart("upright", frame, {1, 1}, {30, 400});
  const Ref<ScrollRect> rect = frame.Add<ScrollRect>();
  rect->content = sheet.GetOwner();
  rect->viewport = window.GetOwner();
  rect->SetHorizontalScrollbar(flat.GetOwner().Add<Scrollbar>());
  rect->SetVerticalScrollbar(upright.GetOwner().Add<Scrollbar>());
  rect->SetVerticalScrollbarSpacing(10);

  // An upright bar takes 30 plus a spacing of 10 from the width, a flat one 20 from the height,
  // hence views of 360 and 380. One bar can call for the other: content of 500 x 390 needs the
  // flat bar, which leaves 380 for 390, so the upright one appears too. An excess of 0.005 is too
  // small to bring up a bar.
  const struct {
    ScrollbarVisibility visibility;
    Vector2 content, view;
    float flat, upright;  // the lengths of the bars on show
  } Cases[] = {{ScrollbarVisibility::Permanent, {300, 300}, {400, 400}, 400, 400},
               {ScrollbarVisibility::AutoHide, {300, 300}, {400, 400}, 0, 0},
               {ScrollbarVisibility::AutoHide, {400.005f, 500}, {400, 400}, 0, 400},
               {ScrollbarVisibility::AutoHideAndExpandViewport, {300, 300}, {400, 400}, 0, 0},
               {ScrollbarVisibility::AutoHideAndExpandViewport, {500, 390}, {360, 380}, 360, 380},
               {ScrollbarVisibility::AutoHideAndExpandViewport, {300, 500}, {360, 400}, 0, 400},
               {ScrollbarVisibility::AutoHideAndExpandViewport, {380, 500}, {360, 380}, 360, 380},
               {ScrollbarVisibility::AutoHideAndExpandViewport, {500, 300}, {400, 380}, 400, 0}};
  for (const auto& [visibility, contentSize, viewSize, flatLength, uprightLength] : Cases) {
    SCOPED_TRACE(fmt::format("{}: {} x {}", static_cast<int>(visibility), contentSize.x, contentSize.y));
    // Set only when it differs, so within one visibility the new content size alone has to update
    // the bars.
    if (visibility != rect->GetVerticalScrollbarVisibility()) {
      rect->SetHorizontalScrollbarVisibility(visibility);
      rect->SetVerticalScrollbarVisibility(visibility);
    }
    sheet.SetSize(contentSize);
    Step(0.02f, 3);
    EXPECT_EQ(window.GetRect().Size(), viewSize);
    EXPECT_EQ(flat.GetOwner().IsActive() ? flat.GetRect().width : 0, flatLength);
    EXPECT_EQ(upright.GetOwner().IsActive() ? upright.GetRect().height : 0, uprightLength);
  }
}

TEST_F(ScrollRects, LetAGroupPlaceWhatLiesOnTheirObject) {
  // The order in which the two components are added must not matter. The second part stands beside
  // the first: 100 for that one plus half of its own 100 gives 150.
  for (const bool isGroupFirst : {true, false}) {
    SceneObject& frame = Cover("frame", panel);
    UiRect::Of(*SceneObject::Create("view", frame));
    const UiRect& beside = UiRect::Of(*SceneObject::Create("bar", frame));
    if (isGroupFirst) frame.Add<HorizontalGroup>();
    frame.Add<ScrollRect>();
    if (!isGroupFirst) frame.Add<HorizontalGroup>();
    Step();
    EXPECT_EQ(beside.GetAnchoredPosition().x, 150) << isGroupFirst;
  }
}

// A listener may hide or destroy the view, or place the content anew.
TEST_F(ScrollRects, SettleWhateverTheirListenersDo) {
  // With four steps the bar has no place for 0.6 and stands at a step nearby. That rounded value
  // must not flow back into the view.
  bar->SetSteps(4);
  view->SetVerticalNormalizedPosition(0.6f);
  Step(0.02f, 3);
  EXPECT_NEAR(view->GetNormalizedPosition().y, 0.6f, 1e-3f) << "a coarse bar pulls nothing";
  bar->SetSteps(0);
  // Adds a listener and moves the content so that it is called. Earlier listeners stay, so the
  // later deeds run alongside them.
  const auto hear = [&](auto deed) {
    view->valueChanged.Add(Action<Vector2>::Unowned([deed](Vector2) { deed(); }));
    UiRect::Of(content).SetAnchoredPosition({0, 300});
    Step();
    heard->clear();
  };
  // Placing the content from within the event must not lead to an endless exchange: the following
  // frames report nothing.
  hear([this] { view->SetVerticalNormalizedPosition(0.25f); });
  Step(0.02f, 3);
  EXPECT_THAT(*heard, testing::IsEmpty());
  EXPECT_NEAR(view->GetNormalizedPosition().y, 0.25f, 1e-3f);
  EXPECT_NEAR(bar->GetValue(), 0.25f, 1e-3f);
  hear([this] { panel.SetActive(false); });
  panel.SetActive(true);
  Step();
  EXPECT_TRUE(view->IsRunning());
  // The member content is a plain reference and must not be used from here on. The last frame and
  // the bar's new value run without content, and getting through them is the check.
  hear([this] { DestroyNow(Ref(content)); });
  Step();
  bar->SetValue(0.9f);
}

TEST_F(ScrollRects, AnswerTheWheelAndNewContent) {
  // An infinite position must leave the content at its upper end; otherwise the two notches of 40
  // units would not arrive at 1 - 80 / 800 = 0.9.
  view->SetNormalizedPosition({0, std::numeric_limits<float>::infinity()});
  view->scrollSensitivity = 40;
  Mouse::Instance().MoveTo(PixelOf(panel, {0.5f, 0.6f}));
  Mouse::Instance().Turn(-2);
  Step();
  EXPECT_NEAR(view->GetNormalizedPosition().y, 0.9f, 1e-3f);
  for (const ScrollMovement movement : {ScrollMovement::Clamped, ScrollMovement::Elastic}) {
    view->movement = movement;
    UiRect::Of(content).SetSizeDelta({0, 1200});
    view->SetVerticalNormalizedPosition(0);
    Step();
    // The content was at its lower end and now is smaller than the view, so either kind of
    // movement has to bring it back to the top.
    UiRect::Of(content).SetSizeDelta({0, 300});
    Step(0.02f, 300);
    EXPECT_NEAR(UiRect::Of(content).GetAnchoredPosition().y, 0, 1) << "what fits hangs from its edge";
  }
  EXPECT_NEAR(bar->GetSize(), 1, 1e-3f);

  Mouse::Instance().Press(1);
  Step();
  Mouse::Instance().MoveTo(PixelOf(panel, {0.5f, 0.9f}));
  Step();
  EXPECT_NEAR(UiRect::Of(content).GetAnchoredPosition().y, 0, 1) << "only the left button drags";
  Mouse::Instance().Release(1);
  Step();

  // With only the horizontal way left, the wheel moves the content sideways. Its width is the
  // panel's 400 plus the delta of 400, which leaves 400 to travel, so one notch of 40 gives 0.1.
  view->vertical = false;
  UiRect::Of(content).SetSizeDelta({400, 300});
  view->SetNormalizedPosition({0, 0});
  Mouse::Instance().Turn(1);
  Step();
  EXPECT_NEAR(view->GetNormalizedPosition().x, 0.1f, 1e-3f);
  view->movement = ScrollMovement::Clamped;
  // Amounts to 4000 units, ten times the way there is; the clamped view stops exactly at its end.
  Mouse::Instance().Turn(100);
  Step();
  EXPECT_EQ(view->GetNormalizedPosition().x, 1);

  view->movement = ScrollMovement::Elastic;
  // Displaced along the direction that is switched off, where the view must not start to spring
  // back.
  UiRect::Of(content).SetAnchoredPosition({0, 77});
  Step();
  EXPECT_EQ(view->velocity, Vector2()) << "only its owner moves it up and down";
}
}  // namespace
}  // namespace platform
