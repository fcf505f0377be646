#include "platform/math/curve.h"

#include <gtest/gtest.h>

#include <cmath>

namespace platform {
namespace {
TEST(Curves, TheDefaultIsAStraightLineThatHolds) {
  EXPECT_EQ(Curve{}.Evaluate(0.3f), 0.3f);
  EXPECT_EQ(Curve{}.Evaluate(-1), 0);
  EXPECT_EQ(Curve{}.Evaluate(1.5f), 1);
}

TEST(Curves, FollowTheirTangents) {
  // Level at both ends; then leaving at 4 and arriving at -2; then a step.
  const Curve curve{{{0, 0, 9, 0}, {2, 8, 0, 4}, {4, 8, -2, INFINITY}, {5, 1, 0, 9}}};
  const struct {
    float time, value;
  } cases[] = {{0.5f, 1.25f}, {1, 4}, {2, 8}, {2.5f, 9.3125f}, {3, 9.5f}, {4.9f, 8}, {5, 1}};
  for (const auto& [time, value] : cases) EXPECT_FLOAT_EQ(curve.Evaluate(time), value) << time;
}

TEST(Curves, WrapEachSideByItsOwnRule) {
  using enum CurveWrap;
  const struct {
    CurveWrap before, after;
    float time, value;
  } cases[] = {{Hold, Loop, 0.5f, 10},      {Hold, Loop, 3, 30},        {Hold, Loop, 3.5f, 15},
               {Hold, Loop, 8, 20},         {Loop, Hold, 0.5f, 25},     {Loop, Hold, 3.5f, 30},
               {Hold, PingPong, 3.5f, 25},  {Hold, PingPong, 5.5f, 15}, {PingPong, Hold, 0.5f, 15},
               {PingPong, Hold, -1.5f, 25}, {Hold, Hold, INFINITY, 30}, {Loop, Loop, INFINITY, 10},
               {Loop, Loop, NAN, 10}};
  for (const auto& [before, after, time, value] : cases) {
    const Curve line{{{1, 10, 10, 10}, {3, 30, 10, 10}}, before, after};
    EXPECT_FLOAT_EQ(line.Evaluate(time), value) << time;
  }
}

TEST(Curves, NeedNoLength) {
  Curve curve{{{1, 7}}, CurveWrap::Loop, CurveWrap::PingPong};
  for (const float time : {0, 1, 2}) EXPECT_EQ(curve.Evaluate(time), 7);
  curve.keys.clear();
  EXPECT_EQ(curve.Evaluate(1), 0);
}
}  // namespace
}  // namespace platform
