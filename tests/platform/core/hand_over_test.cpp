#include <latch>
#include <thread>

#include "platform/core/clock.h"
#include "platform/core/mailbox.h"
#include "platform/core/pool.h"
#include "platform/core/request.h"
#include "platform/core/worker.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::Lines;

struct HandOverThreads : test::WorldTest {
  auto Tell(char letter) {
    return [=, this] { story += letter; };
  }
  std::string StepAndTake() {
    Step();
    return std::exchange(story, "");
  }

  std::string story;
};

TEST_F(HandOverThreads, PostedWorkRunsInTheNextFrameInItsOrder) {
  Clock::SetTimeScale(0);
  Post([&] { Post(Tell('c')); });
  Post([] { throw Error("lost"); });
  std::jthread([&] { Post(Tell('a')); }).join();
  Post(Tell('b'));
  EXPECT_EQ(StepAndTake(), "ab");
  EXPECT_EQ(StepAndTake(), "c");
  EXPECT_THAT(TakeLog(), Lines("posted work: lost"));
}

TEST_F(HandOverThreads, AnswersComeInTheOrderOfAskingAndBeforePostedWork) {
  const auto slow = Request::Open(), first = Request::Open(), second = Request::Open();
  Post(Tell('p'));
  std::jthread([&] { second->HandIn(Tell('2')); }).join();
  first->HandIn(Tell('1'));
  EXPECT_FALSE(first->IsDone());
  EXPECT_EQ(StepAndTake(), "12p");
  EXPECT_TRUE(first->IsDone());

  EXPECT_THAT([] { Mailbox::Instance().Settle({}); }, test::Raises("1 pool jobs or requests"));
  const auto heldBack = Request::Open();
  heldBack->HoldBack();
  const std::jthread late([&] { slow->HandIn(Tell('s')); });
  Settle();
  EXPECT_EQ(StepAndTake(), "s");
}

TEST_F(HandOverThreads, ACancelledRequestGivesNoAnswer) {
  const auto open = Request::Open(Tell('x')), handedIn = Request::Open(Tell('y'));
  handedIn->HandIn(Tell('h'));
  handedIn->Cancel();
  open->Cancel();
  open->HandIn(Tell('o'));
  Settle();
  EXPECT_EQ(StepAndTake(), "x");

  Request::Open(Tell('z'));
  Restart();
  EXPECT_EQ(story, "z");
}

TEST_F(HandOverThreads, NoRequestThatAJobOpensDuringTheShutDownHoldsItUp) {
  std::latch shuttingDown(1);
  Request::Open([&] { shuttingDown.count_down(); });
  Pool::Run([&] {
    shuttingDown.wait();
    story = Request::Open()->IsCancelled() ? "cancelled" : "open";
  });
  Restart();
  EXPECT_EQ(story, "cancelled");
}

TEST_F(HandOverThreads, FollowUpsKeepTheOrderOfTheirJobsWhicheverEndsFirst) {
  std::latch secondEnded(1);
  Pool::Run(
      [&] {
        secondEnded.wait();
        Post(Tell('p'));
      },
      Tell('1'));
  Pool::Run([&] { secondEnded.count_down(); }, Tell('2'));
  Settle();
  EXPECT_EQ(StepAndTake(), "p12");
}

TEST_F(HandOverThreads, TheFollowUpOfAPoolJobRunsOnTheMainThreadAlsoAfterAFailure) {
  Pool::Run([] { throw Error(IsMainThread() ? "main" : "pool"); },
            [&] { story += IsMainThread() ? "main" : "pool"; });
  Settle();
  EXPECT_THAT(TakeLog(), Lines("pool job: pool"));
  EXPECT_EQ(StepAndTake(), "main");
}

TEST_F(HandOverThreads, AWorkerMayFreeItself) {
  std::latch made(1), freed(1);
  std::optional<Worker> worker;
  worker.emplace([&](std::stop_token stop) {
    made.wait();
    worker.reset();
    freed.count_down();
    throw Error("asked to stop: {}", stop.stop_requested());
  });
  made.count_down();
  freed.wait();
  Restart();
  EXPECT_THAT(TakeLog(), Lines("worker: asked to stop: true"));
}
}  // namespace
}  // namespace platform
