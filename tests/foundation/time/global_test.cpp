/*
 * Pins two clocks built on one server stamp: the server time, which runs on by unscaled real time,
 * and the local time, which keeps an older base.
 */
#include "foundation/time/global.h"

#include "platform/core/clock.h"
#include "support/world_test.h"

namespace test {
namespace {
using GlobalTest = WorldTest;

TEST_F(GlobalTest, TheServerTimeRunsOnInRealTime) {
  Step(3 * 24 * 3600);  // so late that a float no longer tells milliseconds apart
  EXPECT_EQ(Global::serverTimeStamp(), 0u);

  Global::SetServerTimeStamp(1'700'000'000'000);
  platform::Clock::SetTimeScale(0);
  Step(1.9995);
  // 1.9995 s are 1999.5 ms, and the half is cut, not rounded up, even with the time scale at 0.
  EXPECT_EQ(Global::serverTimeStamp(), 1'700'000'001'999u);
  EXPECT_EQ(Global::serverTimeStampSecond(), 1'700'000'001u);
}

TEST_F(GlobalTest, TheLocalTimeKeepsToTheSecondServerTimeUntilItIsRefreshed) {
  const auto localASecondAfter = [](uint64_t stamp) {
    Global::SetServerTimeStamp(stamp);
    Step(1);
    EXPECT_EQ(Global::serverTimeStamp(), stamp + 1000);
    return Global::localTimeStamp();
  };
  EXPECT_EQ(localASecondAfter(10'000), 0u);
  EXPECT_EQ(localASecondAfter(20'000), 21'000u);
  // Still counted from the 20'000 stamp: 21'000 plus one second, whatever the newer stamp says.
  EXPECT_EQ(localASecondAfter(30'000), 22'000u);

  Global::RefreshLocalTimeStamp();
  EXPECT_EQ(Global::localTimeStamp(), 0u);
  EXPECT_EQ(localASecondAfter(40'000), 41'000u);
}
}  // namespace
}  // namespace test
