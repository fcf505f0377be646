/*
 * Checks how a rectangle gets its place and size from its parent's rectangle, its anchors, its
 * pivot and its size delta. Most tests change the shared panel or bar and read the result at once,
 * without running a frame. The others reach the same values by writing to the transform, changing
 * parents, loading descriptions, listening to hooks or running Lua scripts.
 */
#include "platform/ui/ui_rect.h"

#include <cmath>

#include "platform/scene/description.h"
#include "platform/scene/scene.h"
#include "platform/script/lua_test.h"
#include "support/allocations.h"
#include "support/near.h"

namespace platform {
namespace {
using test::IsNear, test::Raises, testing::ElementsAre, testing::IsEmpty;

// Anchors and pivot keep their defaults, the middle of the parent and of the rectangle itself, so
// `sizeDelta` is the whole size until a test spreads the anchors.
Ref<UiRect> MakeRect(Ref<SceneObject> parent, Vector2 sizeDelta) {
  const Ref<UiRect> rect = SceneObject::Create("rect", parent)->Add<UiRect>();
  rect->SetSizeDelta(sizeDelta);
  return rect;
}

Vector3 LocalPosition(Ref<UiRect> rect) { return rect->GetTransform().GetLocalPosition(); }

// A bar along the top of a panel, 10 short of either side.
struct UiRects : test::LuaTest {
  // The anchors span the top edge of the panel, so the width is 400 - 20 = 380. The pivot is the
  // top left corner, placed 10 right of and 5 below the panel's corner (-200, 100), which gives
  // (-190, 95).
  UiRects() {
    bar->SetAnchorMin({0, 1});
    bar->SetAnchorMax({1, 1});
    bar->SetPivot({0, 1});
    bar->SetAnchoredPosition({10, -5});
  }

  // The panel must be declared first, as the bar is created under it.
  const Ref<UiRect> panel = MakeRect(nullptr, {400, 200});
  const Ref<UiRect> bar = MakeRect(panel->GetOwner(), {-20, 30});
};

TEST_F(UiRects, FollowTheRectangleOfTheParent) {
  const Ref<UiRect> icon = MakeRect(bar->GetOwner(), {8, 8});
  // A new rectangle stays where its transform was, at the bar's pivot. The middle of the bar is
  // (190, -15) from there, hence the anchored position (-190, 15).
  EXPECT_EQ(LocalPosition(icon), Vector3::Zero);
  EXPECT_EQ(icon->GetAnchoredPosition(), (Vector2{-190, 15}));
  EXPECT_EQ(bar->GetRect(), (Rect{0, -30, 380, 30}));
  EXPECT_EQ(LocalPosition(bar), (Vector3{-190, 95, 0}));

  panel->GetOwner().SetActive(false);
  // An inactive panel still passes its size on. The bar becomes 600 - 20 = 580 wide with its
  // middle at (290, -15), and the icon, still (-190, 15) from it, lands on (100, 0).
  panel->SetSizeDelta({600, 100});
  EXPECT_EQ(bar->GetRect().width, 580);
  EXPECT_EQ(LocalPosition(icon), (Vector3{100, 0, 0}));
  panel->SetPivot({0, 0});
  EXPECT_EQ(LocalPosition(bar), (Vector3{10, 95, 0}));

  // Only the component goes and the object stays the parent. Without a rectangle above, the
  // anchors span nothing: the width is the bare size delta, and the position is the anchored one.
  Destroy(panel);
  EXPECT_EQ(LocalPosition(bar), (Vector3{10, -5, 0}));
  EXPECT_EQ(bar->GetRect().width, -20);
  EXPECT_THAT([&] { bar->GetOwner().Add<UiRect>(); }, Raises("has a rectangle already"));
}

TEST_F(UiRects, GetTheirSizeWhateverTheyHadBefore) {
  // The infinite width comes first to show that the new size delta is worked out from the parent,
  // 100 - 400 = -300, and not from the old value, which would stay infinite or turn into NaN.
  for (const float width : {INFINITY, 100.0f}) bar->SetSize({width, 40});
  EXPECT_EQ(bar->GetRect().Size(), (Vector2{100, 40}));
}

TEST_F(UiRects, TakeOverWhatIsWrittenToTheTransform) {
  bar->SetAnchoredPosition({0.1f, 0});
  // Only y and z move. Working x out again from the local position, about -199.9, would return it
  // slightly rounded, so the axis that did not move must keep exactly 0.1.
  bar->GetTransform().Move({0, -20, 3});
  EXPECT_EQ(bar->GetAnchoredPosition().x, 0.1f);
  EXPECT_EQ(bar->GetAnchoredPosition().y, -20);

  panel->SetSizeDelta({200, 100});
  EXPECT_THAT(LocalPosition(bar), IsNear({-99.9f, 30, 3}));
}

TEST_F(UiRects, WorldCornersAreTurnedAndScaled) {
  // The panel is 40 by 20 after scaling. Its bottom left corner (-20, -10) turns to (10, -20) and
  // moves to (11, -20). The others follow by way of the top left.
  panel->GetTransform().SetLocalPlacement({{1, 0, 0}, Quaternion::FromEuler({0, 0, 90}), {0.1f, 0.1f, 1}});
  EXPECT_THAT(panel->GetWorldCorners(), ElementsAre(IsNear({11, -20, 0}), IsNear({-9, -20, 0}),
                                                    IsNear({-9, 20, 0}), IsNear({11, 20, 0})));
}

TEST_F(UiRects, KeepTheAnchoredOrTheWorldPositionUnderAnotherParent) {
  const Ref<UiRect> other = MakeRect(nullptr, {100, 100});
  other->SetAnchoredPosition({1000, 0});
  // The other panel's top left corner is (950, 50). Keeping the anchored position gives 950 + 10 =
  // 960 and 50 - 5 = 45. Keeping the world position gives -190 - 950 = -1140 and 95 - 50 = 45.
  for (const auto& [keep, anchored, world] :
       {std::tuple(Keep::Local, Vector2{10, -5}, Vector3{960, 45, 0}),
        std::tuple(Keep::World, Vector2{-1140, 45}, Vector3{-190, 95, 0})}) {
    const Ref<UiRect> copy = SceneObject::Copy(bar->GetOwner(), other->GetOwner(), keep)->Get<UiRect>();
    bar->GetOwner().SetParent(other->GetOwner(), keep);
    for (const Ref<UiRect>& rect : {bar, copy}) {
      EXPECT_EQ(rect->GetAnchoredPosition(), anchored);
      EXPECT_EQ(rect->GetTransform().GetPosition(), world);
      EXPECT_EQ(rect->GetRect().width, 80);
    }
    // Going back with the same `keep` restores the starting state for the next round.
    bar->GetOwner().SetParent(panel->GetOwner(), keep);
  }
}

TEST_F(UiRects, DescriptionsMayComeInAnyOrder) {
  // All three must give the same child. An anchored position beats x and y of the placement in
  // either order, while z comes from the placement. Where there is none, x and y of the placement
  // are taken as the anchored position. The right edge's middle is (40, 10), so (1, 2) from it is
  // (41, 12).
  for (const std::string_view child : {
           R"("placement": {"position": [7, 7, 2]}, "components": [{"type": "UiRect", "fields":
              {"anchoredPosition": [1, 2], "anchorMin": [1, 0], "anchorMax": [1, 1]}}])",
           R"("components": [{"type": "UiRect", "fields":
              {"anchorMax": [1, 1], "anchorMin": [1, 0], "anchoredPosition": [1, 2]}}],
              "placement": {"position": [7, 7, 2]})",
           R"("components": [{"type": "UiRect", "fields": {"anchorMax": [1, 1], "anchorMin": [1, 0]}}],
              "placement": {"position": [1, 2, 2]})",
       }) {
    const Ref<SceneObject> model = MakeTemplate(R"({"children": [{)" + std::string(child) + R"(}],
        "components": [{"type": "UiRect", "fields": {"sizeDelta": [40, 20], "pivot": [0, 0]}}]})");
    for (const Ref<SceneObject>& root : {model, SceneObject::Copy(*model)}) {
      const Ref<UiRect> rect = root->GetChild(0)->Get<UiRect>();
      EXPECT_EQ(LocalPosition(rect), (Vector3{41, 12, 2})) << child;
      EXPECT_EQ(rect->GetRect().Size(), (Vector2{100, 120})) << child;
    }
  }
}

TEST_F(UiRects, TheRootsOfASceneHangOnNothing) {
  const Ref<SceneObject> layout = MakeTemplate(R"({
      "components": [{"type": "UiRect", "fields": {"sizeDelta": [40, 20]}}],
      "children": [{"components": [{"type": "UiRect", "fields": {"anchorMin": [1, 1], "anchorMax": [1, 1]}}]}]})");
  // The root of the description becomes the scene itself, so its rectangle is dropped with a log
  // entry, and its child is anchored to nothing.
  const Ref<Scene> scene = Scenes::Open("screen", *layout);
  EXPECT_EQ(LocalPosition(scene->GetRoots().at(0)->Get<UiRect>()), Vector3());
  EXPECT_THAT(TakeLog(), test::Lines("components on no object"));
}

struct Watcher : Component {
  void OnParentChanging() override { Note("leaving"); }
  void OnParentChanged() override { Note("arrived"); }
  void OnResized() override { Note("resized"); }
  void Note(std::string_view what) {
    // The search starts at the object itself, so a watcher on the bar notes the bar's width, and
    // so does one on an object below without a rectangle.
    notes.push_back(fmt::format("{} {}", what, GetOwner().GetInParents<UiRect>()->GetRect().width));
  }

  std::vector<std::string> notes;
};

TEST_F(UiRects, HooksRunInsideTheChange) {
  const Ref<Watcher> own = bar->GetOwner().Add<Watcher>();
  const Ref<Watcher> below = SceneObject::Create("below", bar->GetOwner())->Add<Watcher>();
  // None of these three changes the bar's size or parent: the pivot only shifts it, the panel
  // changes in height alone, and the parent is the one it has already.
  bar->SetPivot({1, 1});
  panel->SetSizeDelta({400, 50});
  bar->GetOwner().SetParent(panel->GetOwner(), Keep::Local);
  EXPECT_THAT(own->notes, IsEmpty());

  panel->SetSizeDelta({300, 50});
  bar->GetOwner().SetParent(nullptr, Keep::Local);
  // The hook before the change still sees the old width of 300 - 20 = 280. The new size is
  // reported before the arrival.
  EXPECT_THAT(own->notes, ElementsAre("resized 280", "leaving 280", "resized -20", "arrived -20"));
  EXPECT_THAT(below->notes, ElementsAre("leaving 280", "arrived -20"));
}

TEST_F(UiRects, AnObjectThatIsLeavingItsParentCannotBeMovedOnceMore) {
  struct Runaway : Component {
    void OnParentChanging() override { GetOwner().SetParent(nullptr, Keep::Local); }
  };
  bar->GetOwner().Add<Runaway>();
  const Ref<SceneObject> other = SceneObject::Create("other");
  // The inner call from the hook is refused and logged, and the outer move still reaches its end.
  bar->GetOwner().SetParent(other, Keep::Local);
  EXPECT_EQ(bar->GetOwner().GetParent(), other);
  EXPECT_THAT(TakeLog(), test::Lines("is changing its parent already"));
}

TEST_F(UiRects, ChangesAllocateNothing) {
  const auto change = [&] {
    // Doubling makes the counted run a real change as well, and not a repeat of the values from
    // the first.
    panel->SetSizeDelta(panel->GetSizeDelta() * 2);
    bar->SetAnchoredPosition({1, 1});
  };
  change();
  EXPECT_EQ(test::CountAllocations(change), 0u);
}

// Both objects are named "rect", hence the path. With a size delta of 0 the bar is as wide as the
// panel, 400. Lua counts from 1, so corner 3 is the top right one, at -190 + 400 = 210.
TEST_F(UiRects, ScriptsReachThemThroughTheTransform) {
  lua->BindAll();
  Expect({
      {"local bar = SceneObject.Find('rect/rect') bar.transform.sizeDelta = {x = 0, y = 4} "
       "return bar:Get('UiRect').sizeDelta.y, bar.transform.rect.width, bar.transform:GetWorldCorners()[3].x",
       "4 400 210"},
      {"return SceneObject.Create('bare').transform.pivot", "case:1: \"bare\" has no UiRect"},
  });
}
}  // namespace
}  // namespace platform
