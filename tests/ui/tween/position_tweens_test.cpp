#include "platform/ui/ui_rect.h"
#include "support/near.h"
#include "support/world_test.h"
#include "ui/tween/tween_absolute_position.h"
#include "ui/tween/tween_position_3d.h"

namespace {
using namespace platform;

// A part in the upper right corner of a panel of 100 x 100 at (10, 0, 0).
struct PositionTweens : test::WorldTest {
  PositionTweens() {
    panel.GetTransform().SetPosition({10, 0, 0});
    rect.SetAnchorMin({1, 1});
    rect.SetAnchorMax({1, 1});
    rect.SetAnchoredPosition({});
  }

  UiRect& panel = UiRect::Of(*SceneObject::Create("panel"));
  UiRect& rect = UiRect::Of(*SceneObject::Create("part", panel.GetOwner()));
};

TEST_F(PositionTweens, MoveThroughTheWorldOrFromTheAnchors) {
  const Vector3 goal{4, 8, 2};
  bool hasCome = false;
  const Action<> note = Action<>::Unowned([&] { hasCome = true; });

  TweenAbsolutePosition::Begin(rect.GetOwner(), 0.2f, goal, note);
  Step(0.1);
  EXPECT_THAT(rect.GetTransform().GetPosition(), test::IsNear({32, 29, 1}));
  Step(0.1, 2);
  EXPECT_THAT(rect.GetTransform().GetPosition(), test::IsNear(goal));
  EXPECT_TRUE(hasCome);

  const Ref<TweenPosition3D> tween = TweenPosition3D::Begin(rect.GetOwner(), 0, goal);
  EXPECT_THAT(rect.GetTransform().GetLocalPosition(), test::IsNear({54, 58, 2}));
  EXPECT_FALSE(tween->IsEnabled());
}
}  // namespace
