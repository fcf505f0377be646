#include "engine/core/utilities/geometry_util.h"

#include "engine/core/utilities/game_math_utils.h"
#include "platform/scene/scene_object.h"
#include "support/near.h"
#include "support/world_test.h"

namespace {
using namespace platform;
using GeometryUtilTest = test::WorldTest;

TEST_F(GeometryUtilTest, AnglesBetweenVectorsAreAlwaysNumbers) {
  const struct {
    Vector2 first, second;
    float degrees;
  } cases[] = {
      {{2, 0}, {0, -5}, 90},   {{1, 0}, {3, 3}, 45}, {{0.1f, 0.2f}, {0.3f, 0.6f}, 0},
      {{2, 3}, {-2, -3}, 180}, {{0, 0}, {1, 0}, 0},
  };
  for (const auto& [first, second, degrees] : cases) {
    const float radians = GeometryUtil::CalculateRadianBetweenTwoVector(first, second);
    EXPECT_NEAR(radians, GameMathUtils::Angle2Radian(degrees), 1e-6);
    EXPECT_NEAR(GameMathUtils::Radian2Angle(radians), degrees, 1e-4);
  }
}

TEST_F(GeometryUtilTest, RotationsRunClockwiseFromUp) {
  const std::pair<Vector3, float> cases[] = {
      {{0, 1, 9}, 0},    {{1, 0, 9}, 90},   {{0, -2, 0}, 180},
      {{-1, 0, 9}, 270}, {{-3, 3, 0}, 315}, {{0, 0, 1}, 0},
  };
  for (const auto& [direction, degrees] : cases) {
    EXPECT_FLOAT_EQ(GeometryUtil::CalculateRotation(direction), degrees);
  }
}

TEST_F(GeometryUtilTest, CrossProductsArePositiveForALeftTurn) {
  EXPECT_EQ(GeometryUtil::Det({1, 1}, {3, 1}, {5, 5}, {6, 8}), 6);
  EXPECT_EQ(GeometryUtil::Cross({1, 1}, {3, 1}, {3, 4}), 6);
}

TEST_F(GeometryUtilTest, SegmentsMeetInAPointOfBoth) {
  const struct {
    const char* name;
    Vector2 a, b, c, d;
    std::optional<Vector2> point;
  } cases[] = {
      {"crossing", {0, 0}, {4, 4}, {0, 2}, {6, -4}, Vector2{1, 1}},
      {"one ends on the other", {0, 0}, {4, 0}, {3, 5}, {3, 0}, Vector2{3, 0}},
      {"a shared end", {0, 0}, {1, 2}, {1, 2}, {5, 0}, Vector2{1, 2}},
      {"the second stops short", {0, 0}, {4, 4}, {4, 0}, {3, 1}, {}},
      {"the first stops short", {4, 0}, {3, 1}, {0, 0}, {4, 4}, {}},
      {"parallel", {0, 0}, {4, 4}, {1, 0}, {5, 4}, {}},
      {"apart on a level line", {0, 0}, {1, 0}, {2, 0}, {3, 0}, {}},
      {"apart on an upright line", {0, 2}, {0, 3}, {0, 0}, {0, 1}, {}},
      {"overlapping", {0, 0}, {2, 2}, {1, 1}, {3, 3}, Vector2{1, 1}},
      {"overlapping head on", {0, 0}, {2, 2}, {3, 3}, {1, 1}, Vector2{1, 1}},
      {"the first inside the second", {1, 0}, {2, 0}, {0, 0}, {3, 0}, Vector2{1, 0}},
      {"a point on a segment", {1, 1}, {1, 1}, {0, 0}, {2, 2}, Vector2{1, 1}},
      {"a point beside a segment", {1, 0}, {1, 0}, {0, 0}, {2, 2}, {}},
  };
  for (const auto& [name, a, b, c, d, point] : cases) {
    EXPECT_EQ(GeometryUtil::TryGetIntersection(a, b, c, d), point) << name;
  }
}

TEST_F(GeometryUtilTest, APointIsOnASegmentUpToItsEnds) {
  const Vector2 start{0, 0}, end{1280, 720};
  for (int tenths = 0; tenths <= 10; ++tenths) {
    EXPECT_TRUE(GeometryUtil::IsPointOnSegment(start, end, Lerp(start, end, tenths / 10.0f))) << tenths;
  }
  EXPECT_FALSE(GeometryUtil::IsPointOnSegment(start, end, {640, 361}));
  EXPECT_FALSE(GeometryUtil::IsPointOnSegment(start, end, end * 1.01f));
}

TEST_F(GeometryUtilTest, ARectangleIsGivenByItsSizeAndLacksItsHighEdges) {
  const std::pair<Vector2, bool> cases[] = {
      {{5, 2}, true},    {{14, 21}, true}, {{15, 10}, false},
      {{10, 22}, false}, {{4, 10}, false}, {{10, 1}, false},
  };
  for (const auto& [point, inside] : cases) {
    EXPECT_EQ(GeometryUtil::CheckPositionIsInRect(point, 5, 2, 10, 20), inside) << point.x << " " << point.y;
  }
}

TEST_F(GeometryUtilTest, TheWayToATargetHasLengthOneOffTheCameraAxis) {
  EXPECT_EQ(GeometryUtil::GetTargetVector({3, 4, 5}), Vector2{});

  const Ref<Transform> camera = SceneObject::Create("camera")->GetTransform();
  GeometryUtil::GetCameraTransform.Set(Delegate<Ref<Transform>()>::Unowned([camera] { return camera; }));
  camera->SetPosition({10, 20, 30});
  const std::pair<Vector3, Vector2> cases[] = {
      {{3, 4, 50}, {0.6f, 0.8f}},
      {{-2, 0, -50}, {-1, 0}},
      {{0, 0, 900}, {}},
      {{0, 0, 0}, {}},
  };
  for (const Vector3 angles : {Vector3::Zero, Vector3{40, 125, 10}}) {
    camera->SetEulerAngles(angles);
    for (const auto& [seen, way] : cases) {
      EXPECT_THAT(GeometryUtil::GetTargetVector(camera->PointToWorld(seen)), test::IsNear(way));
    }
  }
}
}  // namespace
