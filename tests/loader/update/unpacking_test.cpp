#include "loader/update/unpacking.h"

#include <atomic>
#include <memory>

#include "foundation/system/driver_host.h"
#include "support/game_test.h"

namespace {
using namespace loader;

class UnpackingThreadsTest : public test::GameTest {
 protected:
  void UnpackForever() {
    const auto work = [this](const PkgFileUtils::Progress& progress) {
      const std::shared_ptr<void> whenLeft(this, [this](auto) { hasLeft = true; });
      while (true) {
        ++entries;
        entries.notify_one();
        progress(entries);
      }
    };
    foundation::DriverHost::Start(unpacking.Run(work));
  }

  Unpacking unpacking;
  std::atomic<int> entries = 0;
  std::atomic<bool> hasLeft = false;
};

TEST_F(UnpackingThreadsTest, AStopWaitsForTheEntryInHandAndNoneFollows) {
  UnpackForever();
  entries.wait(0);
  unpacking.Stop();
  EXPECT_TRUE(hasLeft);

  const int written = entries;
  UnpackForever();
  Settle();
  EXPECT_EQ(entries, written);
}
}  // namespace
