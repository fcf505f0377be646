#include "platform/core/delegate.h"
#include "platform/core/event.h"
#include "platform/core/hook.h"
#include "support/allocations.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::Lines, test::Raises, testing::Contains, testing::ElementsAre, testing::Not;

struct Ear : Object {
  // Twins, which the linker may merge.
  int Left(int number) { return sum += number; }
  int Right(int number) { return sum += number; }
  void Hear(int number) { sum += number; }
  void Fail(int) { throw Error("deaf"); }

  int sum = 0;
};

int Twice(int number) { return 2 * number; }

using Call = Delegate<int(int)>;
using Delegates = test::WorldTest;

TEST_F(Delegates, AreEqualForTheSameMethodOfTheSameObject) {
  Ear a, b;
  const auto lambda = [](int number) { return number; };
  const auto makeAll = [&] {
    return std::vector{Call(), Call::Of<&Ear::Left>(&a), Call::Of<&Ear::Right>(&a), Call::Of<&Ear::Left>(&b),
                       Call::Of<&Twice>()};
  };
  const std::vector<Call> first = makeAll(), second = makeAll();
  for (size_t i = 0; i < first.size(); ++i) {
    for (size_t j = 0; j < second.size(); ++j) EXPECT_EQ(first[i] == second[j], i == j) << i << ", " << j;
  }
  const Call closure = Call::Of(a, lambda);
  EXPECT_EQ(closure, Call(closure));
  EXPECT_NE(closure, Call::Of(a, lambda));
}

TEST_F(Delegates, DoNothingOnceTheirTargetIsGone) {
  auto ear = std::make_unique<Ear>();
  const Call calls[] = {Call::Of<&Ear::Left>(ear.get()), Call::Of(*ear, Twice)};
  for (const Call& call : calls) EXPECT_NE(call(2), 0);
  ear.reset();
  for (const Call& call : calls) {
    EXPECT_FALSE(call);
    EXPECT_EQ(call(2), 0);
  }
  EXPECT_EQ(Call::Of<&Ear::Left>(ear.get())(2), 0) << "a null target is not taken for a free function";
}

TEST_F(Delegates, ALambdaMayDropItsOwnDelegate) {
  Call call;
  call = Call::Unowned([&call, text = std::string(100, 'x')](int) {
    call = nullptr;
    return static_cast<int>(std::ranges::count(text, 'x'));
  });
  EXPECT_EQ(call(0), 100);
}

TEST_F(Delegates, TellTheirNames) {
  Ear ear;
  EXPECT_THAT(Call::Of<&Ear::Left>(&ear).Name(), testing::EndsWith("Ear::Left"));
  EXPECT_THAT(Call::Of<&Twice>().Name(), testing::EndsWith("Twice"));
  EXPECT_EQ(Call::Of(ear, Twice).Name(), "lambda in Delegates_TellTheirNames_Test::TestBody");
}

struct Events : test::WorldTest {
  Event<int>::Listener Teller(
      char name, std::function<void()> then = [] {}) {
    return Event<int>::Listener::Unowned([=, this](int) {
      story += name;
      then();
    });
  }
  std::string Raise() {
    event->Raise(1);
    return std::exchange(story, "");
  }

  std::unique_ptr<Event<int>> event = std::make_unique<Event<int>>();
  std::string story;
};

TEST_F(Events, RemoveTheYoungestOfEqualListeners) {
  const auto a = Teller('a');
  for (const auto& listener : {a, Teller('b'), a, Teller('c')}) event->Add(listener);
  event->Remove(a);
  EXPECT_EQ(Raise(), "abc");
  event->RemoveAll();
  EXPECT_EQ(Raise(), "");
}

TEST_F(Events, ARaiseKeepsItsListEvenIfTheEventIsFreed) {
  const auto b = Teller('b');
  event->Add(Teller('a', [&] {
    event->Remove(b);
    event->Add(Teller('n', [&] { event.reset(); }));
  }));
  event->Add(b);
  EXPECT_EQ(Raise(), "ab");
  event->Add(Teller('z'));
  EXPECT_EQ(Raise(), "anz");
}

TEST_F(Events, PassOverTheDeadAndGoOnAfterAFailure) {
  Ear failing, last;
  auto dying = std::make_unique<Ear>();
  event->Add(Teller('a', [&] { dying.reset(); }));
  event->Add<&Ear::Fail>(dying.get());
  event->Add<&Ear::Fail>(&failing);
  event->Add<&Ear::Hear>(&last);
  Raise();
  EXPECT_EQ(last.sum, 1);
  EXPECT_THAT(TakeLog(), Lines("Ear::Fail: deaf"));
}

TEST_F(Events, AnUnguardedRaiseEndsAtAFailureAndPassesItOn) {
  Ear ear;
  event->Add<&Ear::Hear>(&ear);
  event->Add<&Ear::Fail>(&ear);
  event->Add<&Ear::Hear>(&ear);
  EXPECT_THAT([&] { event->RaiseUnguarded(1); }, Raises("deaf"));
  EXPECT_EQ(ear.sum, 1);
}

TEST_F(Events, TheOutermostRaiseDropsTheDead) {
  auto dying = std::make_unique<Ear>();
  const auto captured = std::make_shared<int>();
  event->Add(Event<int>::Listener::Of(*dying, [captured](int) {}));
  event->Add(Teller('a', [&] {
    if (story == "a") event->Raise(1);
  }));
  event->Add(Teller('b'));
  dying.reset();
  EXPECT_EQ(event->Count(), 2u);
  EXPECT_EQ(Raise(), "aabb");
  EXPECT_EQ(captured.use_count(), 1);
}

TEST_F(Events, WhatALeavingListenerHasCapturedMayUseTheEvent) {
  const auto a = Teller('a');
  std::shared_ptr<void> guard(nullptr, [&](void*) {
    event->Remove(a);
    event->Add(Teller('n'));
  });
  event->Add(a);
  event->Add(Teller('b', [guard = std::move(guard)] {}));
  event->RemoveAll();
  EXPECT_EQ(Raise(), "n");
}

TEST_F(Events, AfterWarmUpNeitherARaiseNorAMethodDelegateAllocates) {
  Ear ear;
  const auto round = [&] {
    event->Add<&Ear::Hear>(&ear);
    event->Raise(1);
    event->Remove<&Ear::Hear>(&ear);
  };
  round();
  EXPECT_EQ(test::CountAllocations(round), 0u);
  EXPECT_EQ(ear.sum, 2);
}

Hook<int(int)> needed("Test.Needed");
Hook<int(int)> dispensable("Test.Dispensable", WhenUnset::StaySilent);
using Hooks = test::WorldTest;

TEST_F(Hooks, AreUnsetInEveryNewWorld) {
  needed.Set<&Twice>();
  EXPECT_EQ(needed(4), 8);
  EXPECT_THAT(HookBase::ListUnset(),
              testing::AllOf(Contains("Test.Dispensable"), Not(Contains("Test.Needed"))));

  Restart();
  EXPECT_THAT([] { needed(4); }, Raises("nobody has set the hook Test.Needed"));
  EXPECT_EQ(dispensable(4), 0);
}
}  // namespace
}  // namespace platform
