/*
 * Sends named messages to an object with two Teller components and compares the words their
 * handlers add to the shared story. Call delivers at once, while CallLater waits for game time to
 * pass in the steps. The fixture silences the tellers' own life calls, so that only handlers
 * speak.
 */
#include "platform/core/clock.h"
#include "platform/scene/teller.h"
#include "platform/script/binding.h"

namespace platform {
namespace {
using test::Lines, test::Teller;

struct Messages : test::SceneTest {
  Messages() {
    TypeRegistry::Instance()
        .Add<Teller, Component>("Teller")
        .Handler("Say", [](Teller& self, int number) { Tell(fmt::format("{}:{}", self.name, number)); })
        .Handler("Say", [](Teller& self, std::string word) { Tell(fmt::format("{}:'{}'", self.name, word)); })
        .Handler("Count", [](Teller&, const Tail& all) { Tell(std::to_string(all.size())); })
        .Handler("Nod", [](Teller& self) { Tell(self.name); })
        .Handler("End", [](Teller& self) { Tell(self.name), Destroy(self.GetOwner()); })
        .Method("Secret", [](Teller&) { Tell("secret"); });
    a->quiet = b->quiet = true;
    // A disabled component still gets messages, so "b" answers in the stories below.
    b->SetEnabled(false);
    TakeStory();
  }

  Ref<Teller> a = Make("a");
  Ref<SceneObject> object = a->GetOwner();
  Ref<Teller> b = AddTo(*object, "b");
};

TEST_F(Messages, ReachEveryHandlerThatFits) {
  const struct {
    const char* method;
    List arguments;
    const char* story;
  } cases[] = {
      {"Say", {2.5}, "a:2 b:2"},
      {"Say", {"hi"}, "a:'hi' b:'hi'"},
      {"Count", {1, nullptr, "long"}, "3 3"},
      {"Nod", {"unused"}, "a b"},
      {"End", {}, "a"},
  };
  // "End" has to stay the last case: it destroys the shared object, after which "b" is not asked
  // any more.
  for (const auto& [method, arguments, story] : cases) {
    object->Call(method, arguments);
    EXPECT_EQ(TakeStory(), story);
  }
}

TEST_F(Messages, WhatNobodyCanTakeIsLogged) {
  object->Call("Secret");
  // 1e30 does not fit an int32, and each of the two tellers logs its own misfit.
  object->Call("Say", {1e30});
  const char* misfit = "Say expects (Teller, int32) or (Teller, text), got (Teller, double 1e+30)";
  EXPECT_THAT(TakeLog(), Lines("\"a\" has no handler of the message \"Secret\"", misfit, misfit));
  EXPECT_EQ(TakeStory(), "");
}

TEST_F(Messages, DelayedOnesComeInGameTimeTheEarliestFirstAndNeverToTheDead) {
  Clock::SetTimeScale(0.5f);
  // "End" is asked for before the equally late "Nod", so it kills the object first and that "Nod"
  // is not heard. The "Nod" with delay 0 comes a step after it was asked for, ahead of "Count".
  object->CallLater("End", 0.1f);
  object->CallLater("Nod", 0.1f);
  object->CallLater("Count", 0.07f);
  a->Once("frame", [&] { object->CallLater("Nod", 0); });
  EXPECT_EQ(StepAndTake(), "");
  EXPECT_EQ(StepAndTake(), "a b 0 0 a");
}
}  // namespace
}  // namespace platform
