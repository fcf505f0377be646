#include "loader/update/stoppable_work.h"

#include <atomic>
#include <memory>

#include "foundation/system/driver_host.h"
#include "support/game_test.h"

namespace {
using StoppableWorkThreadsTest = test::GameTest;

TEST_F(StoppableWorkThreadsTest, AStopWaitsForThePieceInHandAndNoneFollows) {
  std::atomic<int> pieces = 0;
  std::atomic<bool> hasLeft = false;
  const auto unpackForever = [&](const std::stop_token& stop) {
    const std::shared_ptr<void> whenLeft(&hasLeft, [&](auto) { hasLeft = true; });
    for (const auto endIfStopped = loader::EndIfStopped(stop); true; endIfStopped(pieces)) {
      ++pieces;
      pieces.notify_one();
    }
  };
  loader::StoppableWork work;
  foundation::DriverHost::Start(work.Run(unpackForever));
  pieces.wait(0);
  work.Stop();
  EXPECT_TRUE(hasLeft);
}
}  // namespace
