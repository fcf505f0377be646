#include "foundation/time/delay_handler.h"

#include "platform/core/clock.h"
#include "platform/scene/scene_object.h"
#include "support/world_test.h"

namespace test {
namespace {
using namespace platform;

using DelayHandlerTest = WorldTest;

TEST_F(DelayHandlerTest, RunsAfterItsGameTimeUntilItsActionHasReturnedOnce) {
  const Ref<DelayHandler> handler = SceneObject::Create("fuse")->Add<DelayHandler>();
  handler->delay = 0.5f;
  Step(1);  // without an action no time runs down

  int runs = 0;
  handler->action = Action<>::Unowned([&] {
    if (++runs == 1) throw Error("damp");
  });
  Clock::SetTimeScale(0.5f);
  Step(1);
  EXPECT_EQ(runs, 0) << "at 0, and not yet below";

  Step(FrameSeconds, 5);
  EXPECT_EQ(runs, 2);
  EXPECT_THAT(TakeLog(), Lines("damp"));
}
}  // namespace
}  // namespace test
