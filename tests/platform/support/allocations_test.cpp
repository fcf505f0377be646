/*
 * Checks that CountAllocations sees the plain, array, nothrow and over-aligned forms of new, and
 * that it leaves out what another thread allocates meanwhile.
 */
#include "support/allocations.h"

#include <gmock/gmock.h>

#include <latch>
#include <memory>
#include <thread>

namespace test {
namespace {
// An alignment of 64 is above the usual default of new, so making one takes the aligned form.
struct alignas(64) Wide {};

TEST(AllocationThreads, EveryFormOfNewCountsButOnlyOnTheCallingThread) {
  std::unique_ptr<int> single;
  std::unique_ptr<int[]> array;
  std::unique_ptr<Wide> wide;
  const auto allocate = [&] {
    single = std::make_unique<int>();
    array.reset(new (std::nothrow) int[4]);
    wide = std::make_unique<Wide>();
  };
  EXPECT_EQ(CountAllocations(allocate), 3u);

  // The two latches put the other thread's allocations wholly inside the counted call; without
  // them they could fall before or after it, and a count of 0 would prove nothing.
  std::latch begun(1), ended(1);
  const std::jthread other([&] {
    begun.wait();
    allocate();
    ended.count_down();
  });
  const auto letOtherAllocate = [&] {
    begun.count_down();
    ended.wait();
  };
  EXPECT_EQ(CountAllocations(letOtherAllocate), 0u);
}
}  // namespace
}  // namespace test
