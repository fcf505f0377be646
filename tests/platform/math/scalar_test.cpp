/*
 * Checks the scalar helpers at the inputs where plain arithmetic goes astray: signed zero, halves,
 * infinities, NaN and values beyond the integer range. Each test is a table whose rows compare
 * exactly, except for the damping, which allows 1e-4.
 */
#include "platform/math/scalar.h"

#include <gtest/gtest.h>

namespace platform {
namespace {
TEST(Scalars, SignsDifferAtZero) {
  const struct {
    float value;
    int three, two;
  } cases[] = {{-0.1f, -1, -1}, {-0.0f, 0, 1}, {0, 0, 1}, {7, 1, 1}};
  for (const auto& [value, three, two] : cases) {
    EXPECT_EQ(Sign3(value), three) << value;
    EXPECT_EQ(Sign2(value), two) << value;
  }
}

TEST(Scalars, HalvesRoundToEven) {
  const struct {
    float value, rounded;
  } cases[] = {{0.5f, 0}, {1.5f, 2}, {2.5f, 2}, {-2.5f, -2}, {-3.5f, -4}, {2.51f, 3}, {1e20f, 1e20f}};
  for (const auto& [value, rounded] : cases) EXPECT_EQ(RoundEven(value), rounded) << value;
}

// The fraction is cut toward zero. 2147483648 is one above INT32_MAX, and casting it or NaN
// directly would be undefined behaviour in C++.
TEST(Scalars, ToIntCutsAndSaturates) {
  const struct {
    double value;
    int32_t cut;
  } cases[] = {{1.9, 1},
               {-1.9, -1},
               {2147483646.5, 2147483646},
               {2147483648.0, INT32_MAX},
               {-3e9, INT32_MIN},
               {INFINITY, INT32_MAX},
               {-INFINITY, INT32_MIN},
               {NAN, 0}};
  for (const auto& [value, cut] : cases) EXPECT_EQ(ToInt(value), cut) << value;
}

TEST(Scalars, LerpClampsAndMeetsItsEnd) {
  const struct { float fraction, value; } cases[] = {{-1, 2}, {0.25f, 3}, {5, 6}, {NAN, 2}};
  for (const auto& [fraction, value] : cases) EXPECT_EQ(Lerp(2, 6, fraction), value) << fraction;
  // Computed as 1000 + (0.1 - 1000) in floats, the result would miss 0.1 by rounding, so the end
  // needs exact treatment.
  EXPECT_EQ(Lerp(1000, 0.1f, 1), 0.1f);
}

// Adding 360 to -1e-6 rounds to 360 itself in a float, which lies outside the range and must
// become 0. The sign bit is checked because -0 equals 0.
TEST(Scalars, DegreesWrapIntoOneTurn) {
  const struct {
    float degrees, wrapped;
  } cases[] = {{-5, 355},  {378, 18},   {0.1f, 0.1f},  {360, 0}, {-720, 0},
               {-0.0f, 0}, {-1e-6f, 0}, {INFINITY, 0}, {NAN, 0}};
  for (const auto& [degrees, wrapped] : cases) {
    EXPECT_EQ(WrapDegrees(degrees), wrapped) << degrees;
    EXPECT_FALSE(std::signbit(WrapDegrees(degrees))) << degrees;
  }
}

TEST(Scalars, SmoothDampNearsTheGoalAndNeverPassesIt) {
  // In a step of half the smoothing time the decay is 1 / 2.715.
  const struct {
    const char* what;
    float current, goal, velocity, smoothSeconds, deltaSeconds, next, nextVelocity;
  } cases[] = {
      {"from rest", 0, 10, 0, 1, 0.5f, 2.63352f, 7.36648f},
      {"downward, moving away", 10, 0, 4, 1, 0.5f, 8.10313f, -7.36648f},
      {"a short step", 0, 10, 0, 1, 0.25f, 0.90565f, 6.06290f},
      {"overshoots upward", 0, 1, 100, 1, 0.5f, 1, 0},
      {"overshoots downward", 1, 0, -100, 1, 0.5f, 0, 0},
      {"no time passes", 3, 10, 2, 1, 0, 3, 2},
      {"no smoothing", 0, 10, 0, 0, 1, 10, 0.0021f},
  };
  // The row is copied because SmoothDamp writes the new velocity back into its argument. From
  // rest, 20 / 2.715 = 7.36648 is both the distance left to 10 and the new velocity; an overshoot
  // ends on the goal with velocity 0.
  for (auto [what, current, goal, velocity, smoothSeconds, deltaSeconds, next, nextVelocity] : cases) {
    EXPECT_NEAR(SmoothDamp(current, goal, velocity, smoothSeconds, deltaSeconds), next, 1e-4f) << what;
    EXPECT_NEAR(velocity, nextVelocity, 1e-4f) << what;
  }
}
}  // namespace
}  // namespace platform
