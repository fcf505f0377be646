#include <latch>

#include "platform/core/application.h"
#include "platform/core/clock.h"
#include "platform/core/pool_job.h"
#include "platform/core/waits.h"
#include "platform/scene/teller.h"

namespace platform {
namespace {
using test::Lines, test::Teller;

struct Routines : test::SceneTest {
  // Tells when the frame that it lies in is freed.
  struct Local {
    ~Local() { Tell("freed"); }
  };

  template <class Awaited> static Routine<> After(Awaited awaited, std::string word) {
    co_await awaited;
    Tell(word);
  }

  static Routine<int> Count(int number) {
    co_await NextFrame();
    if (number < 0) throw Error("below zero");
    co_return number;
  }

  Ref<Teller> teller = Make("t");
};

TEST_F(Routines, WaitsEndInTheirFrames) {
  TakeStory();
  Clock::SetTimeScale(0.5f);
  bool flag = false;
  teller->quiet = true;
  teller->Start(After(Seconds(0.15), "seconds"));
  teller->Start(After(EndOfFrame(), "end"));
  teller->Start(After(NextFrame(), "next"));
  teller->Start(After(Until([&] { return flag; }), "until"));
  teller->Start(After(Until([] { return true; }), "at-once"));
  teller->Start(After(Done(Application::UnloadUnusedAssets()), "done"));
  EXPECT_EQ(TakeStory(), "at-once");
  EXPECT_EQ(StepAndTake(), "next done end");
  flag = true;
  EXPECT_EQ(StepAndTake(), "until");
  EXPECT_EQ(StepAndTake(), "seconds");
}

TEST_F(Routines, OneStartedInAFrameGoesOnInTheNextAlsoWhileTimeStands) {
  Clock::SetTimeScale(0);
  teller->quiet = true;
  teller->Once("frame", [&] {
    teller->Start(After(NextFrame(), "next"));
    teller->Start(After(Seconds(0.01), "never"));
    teller->Start([]() -> Routine<> {
      co_await EndOfFrame();
      Tell("end");
      co_await EndOfFrame();
      Tell("next-end");
    }());
  });
  TakeStory();
  EXPECT_EQ(StepAndTake(), "end");
  EXPECT_EQ(StepAndTake(), "next next-end");
  EXPECT_EQ(StepAndTake(), "");
}

TEST_F(Routines, AKeptWaitBeginsAnewAtEachAwaitAndACancelledRequestEndsItsWait) {
  teller->quiet = true;
  const std::shared_ptr<Request> request = Request::Open();
  teller->Start([](std::shared_ptr<Request> request) -> Routine<> {
    const Seconds tick(FrameSeconds);
    for (int round = 0; round < 2; ++round) {
      co_await tick;
      Tell("tick");
    }
    const bool isAnswered = co_await Done(request);
    Tell(isAnswered ? "answered" : "cancelled");
  }(request));
  TakeStory();
  for (const char* story : {"tick", "tick", ""}) EXPECT_EQ(StepAndTake(), story);
  request->Cancel();
  EXPECT_EQ(StepAndTake(), "cancelled");
}

TEST_F(Routines, AnAwaitedOneGivesItsResultOrItsException) {
  teller->quiet = true;
  const RoutineHandle routine = teller->Start([]() -> Routine<> {
    Tell(std::to_string(co_await Count(7)));
    try {
      co_await Count(-1);
    } catch (const Error& error) {
      Tell(error.what());
    }
    co_await Count(-1);
    Tell("never");
  }());
  TakeStory();
  EXPECT_EQ(StepAndTake(), "7");
  EXPECT_EQ(StepAndTake(), "below zero");
  EXPECT_EQ(StepAndTake(), "");
  EXPECT_TRUE(routine.IsDone());
  EXPECT_THAT(TakeLog(), Lines("routine of test::Teller of \"t\": below zero"));
}

TEST_F(Routines, ManyAwaitsInOneStepTakeNoStack) {
  const RoutineHandle routine = teller->Start([]() -> Routine<> {
    for (int i = 0; i < 200'000; ++i) co_await []() -> Routine<> { co_return; }();
  }());
  EXPECT_TRUE(routine.IsDone());
}

TEST_F(Routines, HoweverOneIsEndedFromInsideItRunsToItsNextAwaitAndItsWaiterGoesOn) {
  using End = void (*)(Teller&);
  const End ends[] = {
      [](Teller& self) { self.StopAllRoutines(); },
      [](Teller& self) { Destroy(self); },
      [](Teller& self) { DestroyNow(self); },
      [](Teller& self) { DestroyNow(self.GetOwner()); },
      [](Teller& self) {
        self.GetOwner().SetActive(false);
        self.GetOwner().SetActive(true);
      },
  };
  const auto outer = [](Teller& self, End end) -> Routine<> {
    const Local local;
    co_await [](Teller& self, End end) -> Routine<> {
      co_await NextFrame();
      end(self);
      Tell(self.name);
    }(self, end);
    Tell("never");
  };
  teller->quiet = true;
  for (const End end : ends) {
    const Ref<Teller> victim = Make("rest");
    victim->quiet = true;
    RoutineHandle routine;
    teller->Start([](RoutineHandle& other) -> Routine<> {  // this routine comes first in the list
      co_await NextFrame();
      co_await other;
      Tell("waiter");
    }(routine));
    routine = victim->Start(outer(*victim, end));
    TakeStory();
    EXPECT_EQ(StepAndTake(), "rest waiter freed");
  }
}

TEST_F(Routines, NoneEndsUnlessItsComponentHearsOfTheDeactivation) {
  const Ref<Teller> sibling = AddTo(teller->GetOwner(), "sibling");
  const RoutineHandle routine = sibling->Start(After(NextFrame(), "goes-on"));
  teller->Once("off", [&] { teller->GetOwner().SetActive(true); });
  TakeStory();
  teller->GetOwner().SetActive(false);
  EXPECT_EQ(TakeStory(), "t.off t.on");
  EXPECT_FALSE(routine.IsDone());
}

TEST_F(Routines, DisablingEndsNoneAndAnInactiveObjectStartsNone) {
  const RoutineHandle going = teller->Start(After(NextFrame(), "goes-on"));
  teller->Start(After(NextFrame(), "stopped")).Stop();
  teller->SetEnabled(false);
  TakeStory();
  EXPECT_EQ(StepAndTake(), "goes-on");
  EXPECT_TRUE(going.IsDone());

  teller->GetOwner().SetActive(false);
  EXPECT_TRUE(teller->Start(After(RoutineHandle(), "never")).IsDone());
  EXPECT_EQ(TakeStory(), "");
  EXPECT_THAT(TakeLog(), Lines("Teller of \"t\" is not active"));
}

using RoutineThreads = Routines;

TEST_F(RoutineThreads, APoolJobGivesItsResultOrItsException) {
  teller->quiet = true;
  teller->Start([]() -> Routine<> {
    PoolJob text([] { return std::make_unique<std::string>(IsMainThread() ? "main" : "pool"); });
    Tell(*co_await text);
    PoolJob failing([] { throw Error("no result"); });
    co_await failing;
  }());
  TakeStory();
  Settle();
  EXPECT_EQ(StepAndTake(), "pool");
  Settle();
  Step();
  EXPECT_THAT(TakeLog(), Lines(": no result"));
}

TEST_F(RoutineThreads, APoolJobMayOutliveItsRoutine) {
  std::latch routineFreed(1);
  teller->Start([](std::latch& latch) -> Routine<> {
    PoolJob job([&latch, text = std::string(100, 'x')]() -> int {
      latch.wait();
      throw Error(text.substr(97));
    });
    co_await job;
  }(routineFreed));
  Destroy(teller);
  Step();
  routineFreed.count_down();
  Settle();
  Step();
  EXPECT_THAT(TakeLog(), Lines("pool job: xxx"));
}
}  // namespace
}  // namespace platform
