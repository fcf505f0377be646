#include "platform/core/stoppable_job.h"

#include <atomic>
#include <memory>

#include "support/world_test.h"

namespace {
using StoppableJobThreadsTest = test::WorldTest;

TEST_F(StoppableJobThreadsTest, AStopWaitsForThePieceInHandAndNoneFollows) {
  std::atomic<int> pieces = 0;
  std::atomic<bool> hasLeft = false;
  const auto workForever = [&](const std::stop_token& stop) {
    const std::shared_ptr<void> whenLeft(&hasLeft, [&](auto) { hasLeft = true; });
    while (true) {
      if (stop.stop_requested()) throw platform::Error("nobody hears this");
      ++pieces;
      pieces.notify_one();
    }
  };
  {
    const platform::StoppableJob job(workForever);
    pieces.wait(0);
  }
  EXPECT_TRUE(hasLeft);
}
}  // namespace
