/*
 * Checks how canvases get their size, place and sorting order, whom they tell of a change, and how
 * a pixel maps into a rectangle. The fixture nests one canvas in another, so that a root, which
 * follows the display, can be compared with a canvas below it, which does not. Where the
 * resolution changes or the root goes, a Step comes before the sizes are read.
 */
#include "platform/ui/canvas.h"

#include "platform/core/display.h"
#include "platform/scene/description.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
struct ChangeCounter : Component {
  void OnCanvasChanged() override { ++changes; }
  int changes = 0;
};

struct Canvases : test::WorldTest {
  const Ref<Canvas> root = SceneObject::Create("root")->Add<Canvas>();
  const Ref<Canvas> inner = SceneObject::Create("inner", root->GetOwner())->Add<Canvas>();
};

TEST_F(Canvases, CoverTheScreenWhileTheyAreRoots) {
  EXPECT_EQ(root->GetSize(), (Vector2{1280, 720}));

  Display::Instance().SetResolution(800, 600, true, 0);
  Step();
  const std::array corners = UiRect::Of(root->GetOwner()).GetWorldCorners();
  EXPECT_EQ(corners[0], Vector3::Zero);
  EXPECT_EQ(corners[2], (Vector3{800, 600, 0}));
  EXPECT_EQ(inner->GetSize(), (Vector2{100, 100}));

  // With the canvas above it gone, inner becomes a root and trades its own 100 x 100 for the
  // screen.
  Destroy(root);
  Step();
  EXPECT_EQ(inner->GetSize(), (Vector2{800, 600}));
}

// As a panel does that is loaded before it is put into the interface.
TEST_F(Canvases, TakeTheirOwnPlaceBelowAnother) {
  const Ref<SceneObject> panel = SceneObject::Copy(*MakeTemplate(R"({"components": [{"type": "Canvas"},
      {"type": "UiRect", "fields": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [-80, -20]}}]})"));
  // As a root the panel covers the screen despite its sizeDelta. Below root its anchors count:
  // 1280 - 80 = 1200 and 720 - 20 = 700, whether it is copied there or moved there.
  EXPECT_EQ(panel->Get<Canvas>()->GetSize(), (Vector2{1280, 720}));
  const Ref<SceneObject> copy = SceneObject::Copy(*panel, root->GetOwner());
  panel->SetParent(root->GetOwner(), Keep::World);
  for (const Ref<SceneObject>& below : {panel, copy}) {
    EXPECT_EQ(below->Get<Canvas>()->GetSize(), (Vector2{1200, 700}));
    EXPECT_EQ(below->GetTransform().GetPosition(), root->GetTransform().GetPosition());
  }
}

TEST_F(Canvases, KeepASizeThatTheirDescriptionFixes) {
  const Ref<SceneObject> copy = SceneObject::Copy(*MakeTemplate(R"({"components": [
      {"type": "Canvas", "fields": {"fitsScreen": false}}, {"type": "UiRect", "fields": {"sizeDelta": [640, 360]}}]})"));
  Step();
  EXPECT_EQ(copy->Get<Canvas>()->GetSize(), (Vector2{640, 360}));
}

TEST_F(Canvases, SortWithTheCanvasAboveUnlessTheyOverrideIt) {
  root->sortingOrder = 3;
  inner->sortingOrder = 7;
  EXPECT_EQ(inner->GetOrderInForce(), 3);
  inner->SetOverridesSorting(true);
  EXPECT_EQ(inner->GetOrderInForce(), 7);
}

TEST_F(Canvases, TellTheirTreeOfAChange) {
  const Ref<ChangeCounter> above = root->GetOwner().Add<ChangeCounter>();
  const Ref<ChangeCounter> below = SceneObject::Create("below", inner->GetOwner())->Add<ChangeCounter>();
  // Counts one change; the repeated call changes nothing, and switching off and on adds two, which
  // makes three. The counter on root's own object stays at zero, as inner tells what lies below
  // it.
  inner->SetOverridesSorting(true);
  inner->SetOverridesSorting(true);
  inner->SetEnabled(false);
  EXPECT_EQ(Canvas::Over(below->GetOwner()), root);
  inner->SetEnabled(true);
  EXPECT_EQ(below->changes, 3);
  EXPECT_EQ(above->changes, 0);
}

TEST_F(Canvases, MapPixelsIntoTurnedAndScaledRectangles) {
  const UiRect& rect = UiRect::Of(inner->GetOwner());
  Transform& transform = inner->GetTransform();
  transform.SetLocalScale({2, 0.5f, 1});
  for (const Vector3 angles : {Vector3{0, 0, 0}, {0, 0, 90}, {30, 60, 10}, {0, 180, 0}}) {
    transform.SetLocalEulerAngles(angles);
    // World x and y serve as the pixel and the depth is dropped, so ScreenToLocal has to find the
    // point again on the turned plane.
    const Vector3 world = transform.PointToWorld({70, -20, 0});
    EXPECT_THAT(rect.ScreenToLocal({world.x, world.y}),
                testing::Optional(test::IsNear(Vector2{70, -20}, 1e-2f)));
  }

  // Seen edge-on, or with no width, the rectangle has no single point for a pixel, so the result
  // is empty.
  transform.SetLocalEulerAngles({0, 90, 0});
  EXPECT_FALSE(rect.ScreenToLocal({640, 360}));
  transform.SetLocalPlacement({.position = {}, .rotation = {}, .scale = {0, 1, 1}});
  EXPECT_FALSE(rect.ScreenToLocal({640, 360}));
}
}  // namespace
}  // namespace platform
