/*
 * Checks what becomes of work handed to a driver object that may be absent: starting a routine or
 * asking for the object raises an error, while an invoked action is kept until a driver ticks. The
 * first two tests advance frames by hand with Step. In the last, worker threads hand in results
 * while the main thread keeps stepping, so queueing and delivery overlap.
 */
#include "foundation/system/driver_host.h"

#include <atomic>
#include <thread>

#include "engine/start/bare_driver.h"
#include "platform/core/waits.h"
#include "platform/scene/scene_object.h"
#include "support/game_test.h"

namespace test {
namespace {
using namespace platform;
using foundation::DriverHost;
using testing::Each;

Routine<> CountFrames(int* frames) {
  for (;; ++*frames) co_await NextFrame();
}

using DriverHostTest = WorldTest;

TEST_F(DriverHostTest, HostsRoutinesOnlyWhileItsDriverLives) {
  int frames = 0;
  const auto expectNoDriver = [&] {
    EXPECT_THAT([&] { DriverHost::Start(CountFrames(&frames)); }, Raises("no driver"));
    EXPECT_THAT(DriverHost::GetObject, Raises("no driver"));
  };
  expectNoDriver();

  engine::BareDriver::Create();
  DriverHost::Start(CountFrames(&frames));
  Step(FrameSeconds, 2);
  EXPECT_EQ(DriverHost::GetObject().GetName(), "Driver");

  Destroy(DriverHost::GetObject());
  Step();
  // Two steps make 2; a routine that outlived its driver would have counted on in the step after
  // Destroy.
  EXPECT_EQ(frames, 2);
  expectNoDriver();
}

TEST_F(DriverHostTest, WhatIsInvokedBeforeThereIsADriverWaitsForIt) {
  std::string heard;
  const auto hear = Action<std::string_view>::Unowned([&](std::string_view text) { heard += text; });
  std::string text = "early";
  DriverHost::Invoke(hear, text);
  // Changing the variable after the call shows that the queued action holds its own copy of the
  // text.
  text = "other";
  Step();

  engine::BareDriver::Create();
  Step();
  EXPECT_EQ(heard, "") << "the first tick only starts the clock";
  Step();
  EXPECT_EQ(heard, "early");
}

using DriverHostThreads = GameTest;

TEST_F(DriverHostThreads, EachResultOfAWorkerArrivesOnceOnTheMainThread) {
  constexpr int Workers = 4, Results = 500;
  Restart();  // the workers are the first to use the heap
  std::vector<int> arrivals(Workers * Results);
  // A slot stays 0 if its result is lost or arrives on another thread, and reaches 2 if it arrives
  // twice or the deleted watchdog still fires.
  const auto arrive = Action<int>::Unowned([&](int result) { arrivals[result] += IsMainThread(); });

  std::atomic<int> working = Workers;
  const auto work = [&](int worker) {
    for (int result = worker * Results; result < (worker + 1) * Results; ++result) {
      const uint32_t watchdog = TimerHeap::AddTimer(1'000'000'000, 0, arrive, result);
      DriverHost::Invoke(arrive, result);
      TimerHeap::DelTimer(watchdog);
    }
    --working;
  };
  std::vector<std::jthread> workers;
  for (int worker = 0; worker < Workers; ++worker) workers.emplace_back(work, worker);
  while (working > 0) Step(0.001);

  // The last results may still be queued when the count of workers reaches zero.
  Step(1'000'000, 3);
  EXPECT_THAT(arrivals, Each(1));
}
}  // namespace
}  // namespace test
