/*
 * Checks vector arithmetic, comparison, angles and the gradual movements between two vectors.
 * Equality and Unit share a threshold of about 1e-5, below which a length counts as zero. The
 * turning functions treat direction and length separately, and have fixed answers for opposite and
 * zero vectors, where no direction follows from the input.
 */
#include "platform/math/vector.h"

#include "support/near.h"

namespace platform {
namespace {
using test::IsNear;

// The four parts start out different, so a skipped or swapped one shows: they go to {2, 3, 4, 5},
// {12, 18, 24, 30}, {12, 16, 20, 24} and at last {3, 4, 5, 6}.
TEST(Vectors, ArithmeticReachesEveryPart) {
  Vector4 vector{1, 2, 3, 4};
  vector += {1, 1, 1, 1};
  vector *= 6;
  vector -= {0, 2, 4, 6};
  vector /= 4;
  EXPECT_EQ(-vector, (Vector4{-3, -4, -5, -6}));
  EXPECT_EQ(Scale(Vector3{1, 2, 3}, {4, 5, 6}), (Vector3{4, 10, 18}));
  EXPECT_EQ(Dot(Vector3{1, 2, 3}, {4, -5, 6}), 12);
  EXPECT_EQ(Cross({1, 2, 3}, {4, 5, 6}), (Vector3{-3, 6, -3}));
  EXPECT_EQ(Distance(Vector2{1, 1}, {4, 5}), 5);
  EXPECT_EQ(Lerp(Vector2{0, 8}, {4, 0}, 0.25f), (Vector2{1, 6}));
}

TEST(Vectors, TinyLengthsCountAsZero) {
  EXPECT_EQ((Vector3{9e-6f, 0, 0}), Vector3::Zero);
  // The length of the difference decides, not its single parts: 9e-6 along two axes makes 1.27e-5.
  EXPECT_NE((Vector3{9e-6f, 9e-6f, 0}), Vector3::Zero);
  EXPECT_NE((Vector3{NAN, 0, 0}), Vector3::Zero);
  EXPECT_EQ(Unit(Vector3{1e-5f, 0, 0}), Vector3::Zero);
  EXPECT_THAT(Unit(Vector3{3e-5f, 0, -4e-5f}), IsNear({0.6f, 0, -0.8f}));
}

TEST(Vectors, AnglesAreUnsigned) {
  const struct {
    Vector3 a, b;
    float degrees;
  } cases[] = {{{2, 0, 0}, {0, 0, 3}, 90}, {{0, 0, 1}, {-1, 0, 1}, 45},    {{0, 0, 1}, {1, 0, -1}, 135},
               {{1, 2, 3}, {2, 4, 6}, 0},  {{1, 2, 3}, {-1, -2, -3}, 180}, {{0, 0, 0}, {-1, -1, -1}, 0}};
  for (const auto& [a, b, degrees] : cases) {
    EXPECT_EQ(Angle(a, b), degrees);
    EXPECT_EQ(Angle(b, a), degrees);
  }
  // The cosine of so small an angle rounds to 1 in a float, so an arc cosine of it would give 0.
  EXPECT_NEAR(Angle(Vector2{1, 0}, Vector2{1, 1e-4f}), 0.00573f, 1e-5f);
}

TEST(Vectors, ProjectOnLinesAndPlanesOfAnyLength) {
  EXPECT_THAT(Project({3, 1, 5}, {2, 2, 0}), IsNear({2, 2, 0}));
  EXPECT_THAT(ProjectOnPlane({3, 1, 5}, {2, 2, 0}), IsNear({1, -1, 5}));
  EXPECT_THAT(ProjectOnPlane({3, 1, 5}, Vector3::Zero), IsNear({3, 1, 5}));
}

struct TurnCase {
  const char* what;
  Vector3 from, to;
  // A fraction of the way for Slerp, but a limit in degrees for RotateToward.
  float amount;
  Vector3 result;
};

// A third of the way from length 1 to 4 is length 2, turned by 30 of the 90 degrees: {2 sin 30, 0,
// 2 cos 30}. A zero vector borrows the direction of the other one.
TEST(Vectors, SlerpTurnsAndStretches) {
  const TurnCase cases[] = {
      {"a third", {0, 0, 1}, {4, 0, 0}, 1 / 3.0f, {1, 0, 1.73205f}},
      {"before the start", {0, 0, 1}, {4, 0, 0}, -1, {0, 0, 1}},
      {"past the end", {0, 0, 1}, {4, 0, 0}, 2, {4, 0, 0}},
      {"one direction", {0, 0, 1}, {0, 0, 3}, 0.5f, {0, 0, 2}},
      {"opposites stay level", {0, 0, 1}, {0, 0, -3}, 0.5f, {2, 0, 0}},
      {"vertical opposites", {0, 1, 0}, {0, -1, 0}, 0.5f, {0, 0, 1}},
      {"from zero", {0, 0, 0}, {4, 0, 0}, 0.25f, {1, 0, 0}},
  };
  for (const auto& [what, from, to, fraction, result] : cases) {
    EXPECT_THAT(Slerp(from, to, fraction), IsNear(result)) << what;
  }
}

TEST(Vectors, RotateTowardKeepsTheLengthAndStopsAtTheGoal) {
  const TurnCase cases[] = {
      {"limited", {0, 0, 2}, {-5, 0, 0}, 30, {-1, 0, 1.73205f}},
      {"arrives", {0, 0, 2}, {-5, 0, 0}, 100, {-2, 0, 0}},
      {"opposites stay level", {0, 0, 2}, {0, 0, -1}, 90, {2, 0, 0}},
      {"negative limit", {0, 0, 2}, {-5, 0, 0}, -30, {0, 0, 2}},
      {"toward zero", {0, 0, 2}, {0, 0, 0}, 30, {0, 0, 2}},
  };
  for (const auto& [what, from, to, degrees, result] : cases) {
    EXPECT_THAT(RotateToward(from, to, ToRadians(degrees)), IsNear(result)) << what;
  }
}

// The second part overshoots and stops at 1 with velocity 0, while the others go on gliding.
TEST(Vectors, SmoothDampStopsEachPartByItself) {
  Vector3 velocity{0, 100, 4};
  EXPECT_THAT(SmoothDamp({0, 0, 10}, {10, 1, 0}, velocity, 1, 0.5f), IsNear({2.63352f, 1, 8.10313f}));
  EXPECT_THAT(velocity, IsNear({7.36648f, 0, -7.36648f}));
}
}  // namespace
}  // namespace platform
