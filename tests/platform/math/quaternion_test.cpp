/*
 * Pins down the conventions of the quaternion functions with tables of inputs and results: angles
 * in degrees, pitch about x, yaw about y, roll about z. Several tests build their expected
 * rotation with FromEuler, so its own test, which turns plain vectors, carries the others. A zero
 * axis, direction or quaternion yields the identity.
 */
#include "platform/math/quaternion.h"

#include "support/near.h"

namespace platform {
namespace {
using test::IsNear;

Quaternion Yaw(float degrees) { return Quaternion::FromEuler({0, degrees, 0}); }

// Roll is applied first, then pitch, then yaw. In the last row {1, 2, 3} rolls to {-2, 1, 3},
// pitches to {-2, -3, 1} and yaws to {1, -3, 2}.
TEST(Quaternions, EulerAnglesHaveTheirSignsAndOrder) {
  const struct {
    const char* what;
    Vector3 degrees, vector, turned;
  } cases[] = {
      {"pitch looks down", {90, 0, 0}, Vector3::Forward, {0, -1, 0}},
      {"yaw looks right", {0, 90, 0}, Vector3::Forward, {1, 0, 0}},
      {"roll lifts the right side", {0, 0, 90}, Vector3::Right, {0, 1, 0}},
      {"roll before pitch", {90, 0, 90}, Vector3::Right, {0, 0, 1}},
      {"pitch before yaw", {30, 90, 0}, Vector3::Forward, {0.86603f, -0.5f, 0}},
      {"all three", {90, 90, 90}, {1, 2, 3}, {1, -3, 2}},
  };
  for (const auto& [what, degrees, vector, turned] : cases) {
    EXPECT_THAT(Quaternion::FromEuler(degrees) * vector, IsNear(turned)) << what;
  }
}

// Pitch reads back within 90 degrees of level, so 120 becomes 60 with yaw and roll at 180.
// Straight down or up, yaw and roll share one axis: roll reads 0 and yaw takes 50 - 20 = 30 or 50
// + 20 = 70.
TEST(Quaternions, EulerAnglesComeBackInOneForm) {
  const struct {
    Vector3 written, read;
  } cases[] = {{{10, 20, 30}, {10, 20, 30}}, {{-5, 378, -90}, {355, 18, 270}}, {{40, 250, 0}, {40, 250, 0}},
               {{0, 360, 0}, {0, 0, 0}},     {{120, 0, 0}, {60, 180, 180}},    {{90, 50, 20}, {90, 30, 0}},
               {{-90, 50, 20}, {270, 70, 0}}};
  for (const auto& [written, read] : cases) {
    EXPECT_THAT(ToEuler(Quaternion::FromEuler(written)), IsNear(read));
  }
}

// The sine of 89.99 degrees is only 1.5e-8 below 1 and rounds to 1 in a float, so a pitch taken
// from its sine alone would miss the tolerance.
TEST(Quaternions, EulerAnglesStaySharpNearTheVertical) {
  for (const float pitch : {89.9f, 89.99f, 89.999f, 270.001f, 270.01f}) {
    const Quaternion rotation = Quaternion::FromEuler({pitch, 50, 20});
    EXPECT_NEAR(ToEuler(rotation).x, pitch, 1e-4f);
    EXPECT_THAT(Quaternion::FromEuler(ToEuler(rotation)), IsNear(rotation, 1e-6f));
  }
}

TEST(Quaternions, ProductAppliesTheRightFactorFirst) {
  const Quaternion pitch = Quaternion::AngleAxis(90, {5, 0, 0});
  EXPECT_THAT(Yaw(90) * pitch, IsNear(Quaternion{0.5f, 0.5f, -0.5f, 0.5f}));
  // Pitch takes up to forward and yaw takes forward to right, so the inverse must bring right back
  // to up.
  EXPECT_THAT(Inverse(Yaw(90) * pitch) * Vector3::Right, IsNear(Vector3::Up));
  EXPECT_THAT(Quaternion::AngleAxis(90, Vector3::Zero), IsNear(Quaternion{}));
}

TEST(Quaternions, LookFindsEveryOrientation) {
  // Each of the four parts is the largest in one of these.
  for (const Vector3 degrees : {Vector3{10, 20, 30}, {10, 170, 160}, {10, 170, 30}, {10, 20, 160}}) {
    const Quaternion rotation = Quaternion::FromEuler(degrees);
    // The hint is tilted toward forward and not of unit length; Look has to use only its part
    // across the view.
    const Vector3 leaningUp = rotation * Vector3{0, 2, 1};
    EXPECT_THAT(Quaternion::Look(rotation * Vector3{0, 0, 3}, leaningUp), IsNear(rotation));
  }
}

TEST(Quaternions, LookKeepsUpright) {
  const struct {
    Vector3 forward, degrees;
  } cases[] = {{{1, -1, 0}, {45, 90, 0}},
               {{0, 0, -1}, {0, 180, 0}},
               {{0, 2, 0}, {270, 0, 0}},
               {{0, -2, 0}, {90, 0, 0}},
               {{1e-4f, -1, 0}, {89.99427f, 90, 0}},
               {{0, 0, 0}, {0, 0, 0}}};
  for (const auto& [forward, degrees] : cases) {
    EXPECT_THAT(Quaternion::Look(forward), IsNear(Quaternion::FromEuler(degrees)));
  }
}

TEST(Quaternions, FromToTakesTheShortestTurn) {
  const struct {
    Vector3 from, to, degrees;
  } cases[] = {{{2, 0, 0}, {0, 3, 0}, {0, 0, 90}},
               {{1, 0, 1}, {-1, 0, -1}, {0, 180, 0}},
               {{0, 1, 0}, {0, -1, 0}, {180, 0, 0}},
               {{1, 2, 3}, {2, 4, 6}, {0, 0, 0}},
               {{0, 0, 0}, {1, 0, 0}, {0, 0, 0}}};
  for (const auto& [from, to, degrees] : cases) {
    EXPECT_THAT(Quaternion::FromTo(from, to), IsNear(Quaternion::FromEuler(degrees)));
  }
}

// Many axes serve for opposite vectors, so only the arrival is checked, not the rotation itself.
TEST(Quaternions, FromToArrivesAtSlantingAndNearOpposites) {
  const Vector3 from = Unit(Vector3{1, 2, 3});
  for (const float miss : {0.0f, 2e-5f, 1e-3f}) {
    const Vector3 to = Unit(Vector3{miss, 0, 0} - from);
    EXPECT_THAT(Quaternion::FromTo(from, to) * from, IsNear(to, 1e-5f));
  }
}

TEST(Quaternions, UnitMendsOnlyWhatIsOff) {
  EXPECT_THAT(Unit(Quaternion{0, 3, 0, 4}), IsNear(Quaternion{0, 0.6f, 0, 0.8f}));
  for (const float part : {0.0f, NAN, INFINITY}) {
    EXPECT_THAT(Unit(Quaternion{part, 0, 0, 0}), IsNear(Quaternion{}));
  }
  // Its squared length is about 1.0000005, near enough to 1 that Unit must return it bit for bit,
  // hence the tolerance of 0.
  const Quaternion rounded{0, 0.6f, 0, 0.8000003f};
  EXPECT_THAT(Unit(rounded), IsNear(rounded, 0));
}

TEST(Quaternions, CompareAsRotations) {
  // A yaw of 370 has the parts of a yaw of 10 with all signs flipped, yet both turn alike and must
  // be equal.
  EXPECT_EQ(Yaw(10), Yaw(370));
  EXPECT_EQ((Quaternion{0, 2, 0, 2}), Yaw(90));
  EXPECT_EQ((Quaternion{0, 0, 0, 0}), Quaternion{});
  EXPECT_NE(Yaw(10), Yaw(10.01f));
  EXPECT_NEAR(Angle(Yaw(10), Yaw(10.01f)), 0.01f, 1e-4f);
  EXPECT_NEAR(Angle(Yaw(10), Yaw(300)), 70, 1e-4f);
}

// Lerp blends the parts and then normalizes: a quarter of the way to 120 gives {0, 0.2165, 0,
// 0.875}, a yaw of 27.7958. From 350 to 30 both pass through 0, and fractions outside 0 to 1 are
// clamped.
TEST(Quaternions, InterpolateTheShortWay) {
  const struct {
    float from, to, fraction, slerped, lerped;
  } cases[] = {{0, 120, 0.25f, 30, 27.7958f},
               {350, 30, 0.5f, 10, 10},
               {0, 120, -1, 0, 0},
               {0, 120, 2, 120, 120},
               {40, 40, 0.5f, 40, 40}};
  for (const auto& [from, to, fraction, slerped, lerped] : cases) {
    EXPECT_THAT(Slerp(Yaw(from), Yaw(to), fraction), IsNear(Yaw(slerped)));
    EXPECT_THAT(Lerp(Yaw(from), Yaw(to), fraction), IsNear(Yaw(lerped)));
  }
  EXPECT_THAT(Slerp(Quaternion{0, 0, 0, 0}, Quaternion{0, 0.1f, 0, 0.1f}, 0.5f), IsNear(Yaw(45)));
}
}  // namespace
}  // namespace platform
