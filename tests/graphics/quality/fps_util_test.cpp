#include "graphics/quality/fps_util.h"

#include "platform/core/clock.h"
#include "platform/scene/scene_object.h"
#include "support/game_test.h"

namespace {
using testing::FloatNear;

struct FrameRates : test::GameTest {
  FrameRates() { platform::SceneObject::Create("meter")->Add<FPSUtil>(); }

  static void Run(float fps, float seconds) { Step(1 / fps, static_cast<int>(seconds * fps)); }
};

TEST_F(FrameRates, AreAveragedOverHalfAMinute) {
  const FPSUtil::Rates& rates = FPSUtil::Shared();
  platform::Clock::SetTimeScale(0);
  Run(15, 30);
  EXPECT_THAT(rates.fps, FloatNear(15, 0.1f));
  EXPECT_EQ(rates.averageFps, 30);
  EXPECT_FALSE(rates.lowFps);
  Run(15, 3);
  EXPECT_THAT(rates.averageFps, FloatNear(15, 0.1f));
  EXPECT_TRUE(rates.lowFps);
  Run(40, 33);
  EXPECT_THAT(rates.averageFps, FloatNear(40, 2));
  EXPECT_FALSE(rates.lowFps);
}

TEST_F(FrameRates, StandWhileAnyKeyIsPaused) {
  const float& fps = FPSUtil::Shared().fps;
  Run(25, 2);
  FPSUtil::InitPauseState({1, 2}, true);
  FPSUtil::SetPauseState(1, true);
  FPSUtil::SetPauseState(3, true);
  FPSUtil::SetPauseState(3, false);
  Run(10, 10);
  EXPECT_THAT(fps, FloatNear(25, 0.1f));
  FPSUtil::SetPauseState(1, false);
  Run(10, 1);
  EXPECT_THAT(fps, FloatNear(10, 0.1f));
}
}  // namespace
