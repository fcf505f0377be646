/*
 * Checks that a time scale set through the manager lasts for real seconds and then goes back to 1.
 * InFrames records the scale after each frame of 0.1 seconds, so the frame in which a hold ends
 * can be read from the list.
 */
#include "act/system/act_time_scale_manager.h"

#include "act/act_test.h"
#include "platform/core/clock.h"

namespace act {
namespace {
using platform::Clock;

class HeldTimeScale : public ActTest {
 protected:
  HeldTimeScale() { Step(); }

  // The time scale in each of the next frames, which last 0.1 real seconds.
  static std::vector<float> InFrames(int count) {
    std::vector<float> scales;
    for (; count > 0; --count) {
      Step();
      scales.push_back(Clock::TimeScale());
    }
    return scales;
  }

  ACTTimeScaleManager& manager = ACTTimeScaleManager::GetInstance();
};
using testing::ElementsAre;

TEST_F(HeldTimeScale, LastsItsRealSeconds) {
  // After 0.1 and 0.2 seconds a hold of 0.25 still lasts; at 0.3 it is over. With a scale of 0
  // game time stands still, so only real time can end it.
  for (const float scale : {0.2f, 0.0f, 3.0f}) {
    manager.KeepTimeScale(scale, 0.25f);
    EXPECT_EQ(Clock::TimeScale(), scale);
    EXPECT_THAT(InFrames(3), ElementsAre(scale, scale, 1));
  }
}

TEST_F(HeldTimeScale, IsReplacedByTheNext) {
  manager.KeepTimeScale(0.2f, 0.15f);
  // The first hold would have ended in the second frame. Its end must not cut the new one short.
  manager.KeepTimeScale(0.5f, 0.25f);
  EXPECT_THAT(InFrames(3), ElementsAre(0.5f, 0.5f, 1));
  // Asking for a scale of 1 starts no hold, so the 2 set afterwards stays.
  manager.KeepTimeScale(1, 0.15f);
  Clock::SetTimeScale(2);
  EXPECT_THAT(InFrames(3), ElementsAre(2, 2, 2)) << "there is nothing to end";
}

TEST_F(HeldTimeScale, EndsOnceMoreAfterItWasCancelled) {
  manager.KeepTimeScale(0.2f, 0.25f);
  // Cancelling sets the scale to 1 at once but leaves the end of the hold pending, which resets
  // the 2 in the third frame.
  manager.CancelTimeScale();
  EXPECT_EQ(Clock::TimeScale(), 1);
  Clock::SetTimeScale(2);
  EXPECT_THAT(InFrames(3), ElementsAre(2, 2, 1));
  Clock::SetTimeScale(2);
  EXPECT_THAT(InFrames(1), ElementsAre(2)) << "but never again";
}
}  // namespace
}  // namespace act
