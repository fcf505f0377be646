/*
 * Checks positions, turns and scales of a small tree against values worked out by hand. The parent
 * is turned and unevenly stretched, so a mix-up of axes, of order or of local and world space
 * shows in the numbers. Its local x points along world -z with double length, and its local z
 * along world x. Several tests read a value, move the parent and read again, so stale results show
 * too.
 */
#include "platform/scene/scene_object.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::IsNear;

// The parent stands at (10, 0, 0), is turned a quarter to the right and stretched along its own x.
struct Transforms : test::WorldTest {
  Transforms() { parent.SetLocalPlacement({{10, 0, 0}, Quaternion::FromEuler({0, 90, 0}), {2, 1, 1}}); }
  static Transform& Make(Transform* above = nullptr) {
    return SceneObject::Create("object", above ? &above->GetOwner() : nullptr)->GetTransform();
  }

  // The order of these members matters, as the child needs the parent. They are made before the
  // constructor's body places the parent, so the child keeps a zero local position and stands at
  // (10, 0, 0).
  Transform& parent = Make();
  Transform& child = Make(&parent);
  Transform& free = Make();
};

TEST_F(Transforms, AnUnevenParentStretchesAlongItsOwnAxesThroughATurnedChild) {
  Transform& grandchild = Make(&child);
  child.SetLocalPlacement({{1, 0, 0}, Quaternion::FromEuler({0, 90, 0})});
  grandchild.SetLocalPosition({0, 0, 1});
  EXPECT_THAT(child.GetPosition(), IsNear({10, 0, -2}));
  EXPECT_THAT(grandchild.GetPosition(), IsNear({10, 0, -4}));
  EXPECT_THAT(grandchild.GetWorldScale(), IsNear({1, 1, 2}));
  EXPECT_THAT(grandchild.GetForward(), IsNear({0, 0, -1}));
  // The forward direction above has length 1, while the matrix column keeps the stretch of 2.
  EXPECT_THAT(WithoutW(grandchild.GetLocalToWorld().columns[2]), IsNear({0, 0, -2}));

  EXPECT_THAT(parent.DirectionToLocal({0, 0, -1}), IsNear({1, 0, 0}));

  grandchild.SetPosition({9, 5, -8});
  // Seen from the parent, (9, 5, -8) is (4, 5, -1), since 8 along -z is halved by the stretch.
  // Less the child's (1, 0, 0) that leaves (3, 5, -1), which the child's own quarter turn makes
  // (1, 5, 3).
  EXPECT_THAT(grandchild.GetLocalPosition(), IsNear({1, 5, 3}));
  parent.Move({0, 1, 0});
  EXPECT_THAT(grandchild.GetPosition(), IsNear({9, 6, -8}));
}

TEST_F(Transforms, ANewParentKeepsTheWorldOrTheLocalPlacement) {
  free.SetLocalPlacement({{10, 0, -4}, {}, {3, 3, 3}});
  free.GetOwner().SetParent(parent.GetOwner(), Keep::World);
  EXPECT_THAT(free.GetLocalPosition(), IsNear({2, 0, 0}));
  // The free object's z lies along the parent's stretched x, so 3 / 2 = 1.5 there keeps its size
  // in the world.
  EXPECT_THAT(free.GetLocalScale(), IsNear({3, 3, 1.5f}));
  EXPECT_THAT(free.GetRotation(), IsNear(Quaternion()));

  free.GetOwner().SetParent(nullptr, Keep::Local);
  EXPECT_THAT(free.GetPosition(), IsNear({2, 0, 0}));
  EXPECT_THAT(free.GetEulerAngles(), IsNear({0, 270, 0}));

  // With scale 0 there is no way back into the parent's space, and the place must still not become
  // infinite or NaN.
  parent.SetLocalScale({});
  free.GetOwner().SetParent(parent.GetOwner(), Keep::World);
  EXPECT_THAT(free.GetPosition(), IsNear({10, 0, 0})) << "finite under a parent without size";
}

TEST_F(Transforms, EulerAnglesComeBackAsWritten) {
  // No tolerance at all: angles worked out again from a quaternion would hardly meet it, above all
  // at 90 degrees about x, where the other two turns share an axis.
  const auto exactly = [](Vector3 angles) { return IsNear(angles, 0); };
  const std::pair<Vector3, Vector3> cases[] = {
      {{-5, 378, 0.1f}, {355, 18, 0.1f}}, {{90, 30, 20}, {90, 30, 20}}, {{-90, -360, 720}, {270, 0, 0}}};
  for (const auto& [written, read] : cases) {
    child.SetLocalEulerAngles(written);
    EXPECT_THAT(child.GetLocalEulerAngles(), exactly(read));
    child.SetEulerAngles(written);
    parent.Move(Vector3::Up);
    EXPECT_THAT(child.GetEulerAngles(), exactly(read));
  }

  child.SetEulerAngles({120, 0, 0});
  // An x beyond 90 degrees comes back as the equal turn with x = 60 and the other two angles
  // turned by 180.
  EXPECT_THAT(child.GetEulerAngles(), IsNear({60, 180, 180}, 0.01f));
  child.SetEulerAngles({10, 20, 0});
  parent.Rotate({0, 15, 0});
  EXPECT_THAT(child.GetEulerAngles(), IsNear({10, 35, 0}, 0.01f));
}

TEST_F(Transforms, LookDirectionsAreMetAndZeroChangesNothing) {
  // The first two directions are parallel to the usual up. The level one has to stay last, because
  // the check of GetUp after the loop relies on it.
  for (const Vector3 direction : {Vector3{0, 5, 0}, Vector3{0, -1, 0}, Vector3{-3, 0, 4}}) {
    child.LookAt(child.GetPosition() + direction);
    child.SetForward({});
    child.SetUp({});
    EXPECT_THAT(child.GetForward(), IsNear(Unit(direction)));
  }
  EXPECT_THAT(child.GetUp(), IsNear({0, 1, 0}));
  child.SetRight({0, 2, 0});
  EXPECT_THAT(child.GetRight(), IsNear({0, 1, 0}));
}

TEST_F(Transforms, MoveAndTurnAboutOwnAxesOrThoseOfTheWorld) {
  child.Move({1, 0, 2});
  // The child's x points along world -z and its z along world x, so the step (1, 0, 2) adds (2, 0,
  // -1). The parent's stretch does not lengthen it.
  EXPECT_THAT(child.GetPosition(), IsNear({12, 0, -1}));
  child.Move({1, 0, 2}, Space::World);
  EXPECT_THAT(child.GetPosition(), IsNear({13, 0, 1}));

  child.RotateAround({13, 0, 0}, Vector3::Up, 90);
  EXPECT_THAT(child.GetPosition(), IsNear({14, 0, 0}));
  EXPECT_THAT(child.GetForward(), IsNear({0, 0, -1}));
  child.Rotate({90, 0, 0});
  EXPECT_THAT(child.GetForward(), IsNear({0, -1, 0}));
  child.Rotate({0, 0, 90}, Space::World);
  EXPECT_THAT(child.GetForward(), IsNear({1, 0, 0}));
}
}  // namespace
}  // namespace platform
