#include "platform/core/clock.h"

#include "platform/core/debug_lines.h"
#include "support/world_test.h"

namespace platform {
namespace {
using namespace std::chrono;
using Clocks = test::WorldTest;

TEST_F(Clocks, TheScaleActsFromTheNextFrameAndOnGameTimeAlone) {
  Step(1);
  Clock::SetTimeScale(0.25f);
  EXPECT_EQ(Clock::Delta(), 1);
  Step(100);
  EXPECT_EQ(Clock::Delta(), 25);
  Clock::SetTimeScale(-3);
  EXPECT_EQ(Clock::TimeScale(), 0);
  Step(1);
  EXPECT_EQ(Clock::GameTime(), 26);
  EXPECT_EQ(Clock::RealTime(), 102);
  EXPECT_EQ(Clock::FrameCount(), 3);
  Clock::SetTimeScale(1e30f);
  Step(1);
  EXPECT_EQ(Clock::GameTime(), 126);
  EXPECT_THROW(Clock::SetTimeScale(NAN), Error);
  EXPECT_THROW(Step(-1), Error);
}

TEST_F(Clocks, TheRunningClockMovesInsideAFrameAndNeverBack) {
  Stopwatch watch = Stopwatch::StartNew();
  Step(0.02, 1000);
  EXPECT_EQ(watch.ElapsedMs(), 20'000) << "no millisecond is lost to rounding";
  RunningClock::Spend(0.05);
  for (const int expected : {20'050, 20'050, 20'060}) {
    Step(0.02);
    EXPECT_EQ(watch.ElapsedMs(), expected);
  }
  watch.Stop();
  Step(5);
  watch.Start();
  Step(1);
  EXPECT_EQ(watch.ElapsedMs(), 21'060);
}

TEST_F(Clocks, TicksWrapAndTheirDifferencesHold) {
  const int32_t start = RunningClock::TicksMs();
  EXPECT_GT(start, 1'000'000'000);
  Step(duration<double>(days(10)).count());
  EXPECT_LT(RunningClock::TicksMs(), 0);
  EXPECT_EQ(static_cast<uint32_t>(RunningClock::TicksMs()) - static_cast<uint32_t>(start), 864'000'000u);
}

TEST_F(Clocks, TheWallClockMovesWithRealTime) {
  Step(7);
  WallClock::Set(sys_days(2000y / January / 1), 8h);
  Clock::SetTimeScale(0);
  Step(1.5);
  EXPECT_EQ(WallClock::Ticks(WallClock::UtcNow()), 630'822'816'015'000'000);
  EXPECT_TRUE(WallClock::LocalNow() == local_days(2000y / January / 1) + 8h + 1500ms);
}

TEST_F(Clocks, DebugLinesShowForTheirSeconds) {
  DrawDebugLine({}, Vector3::Up, Color::White);
  DrawDebugLine({}, Vector3::Right, Color::White, 1);
  for (const size_t showing : {2, 1, 0}) {
    EXPECT_EQ(DebugLines().size(), showing);
    Step(0.5);
  }
}
}  // namespace
}  // namespace platform
