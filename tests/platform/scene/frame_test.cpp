/*
 * Checks what a frame does and in which order, by comparing the words that hooks, callbacks and
 * routines leave in a shared story. The tests make tellers, usually drop the words of their
 * creation with TakeStory, then step and read what that step added. They cover the order of turns,
 * changes in the middle of a frame, exceptions, allocations and shut-down.
 */
#include "platform/scene/frame.h"

#include "platform/core/mailbox.h"
#include "platform/core/request.h"
#include "platform/core/waits.h"
#include "platform/host/host.h"
#include "platform/scene/teller.h"
#include "platform/script/binding.h"
#include "support/allocations.h"

namespace platform {
namespace {
using test::Lines, test::Teller;
using Frames = test::SceneTest;

struct EarlyThenLast : Teller {
  static constexpr int kFrameOrder = -10;
  static constexpr int kLateOrder = 10;
};

TEST_F(Frames, RunTheirTwelveStepsInOrder) {
  // CallLater and SendMessage find Say through this entry. CallLater passes no word below, so the
  // default given here, "delayed", is told.
  TypeRegistry::Instance().Add<Teller, Component>("Teller").Handler(
      "Say", [](Teller&, std::string word) { Tell(word); }, "delayed");
  // Joined from the last step to the first, so the expected order cannot come from the order of
  // joining.
  const std::pair<FrameStep, const char*> joined[] = {{FrameStep::Rendering, "rendering"},
                                                      {FrameStep::Animation, "animation"},
                                                      {FrameStep::Pointers, "pointers"},
                                                      {FrameStep::Triggers, "triggers"},
                                                      {FrameStep::Input, "input"}};
  for (const auto& [step, word] : joined)
    Frame::At(step).Add(Delegate<void()>::Unowned([word = word] { Tell(word); }));

  const Ref<Teller> a = Make("a");
  Destroy(Make("gone"));
  a->GetOwner().CallLater("Say", 0);
  // The lambda object is gone after this statement while its routine goes on. That works because
  // it captures nothing: captures live in the lambda and would be lost.
  a->Start([]() -> Routine<> {
    co_await NextFrame();
    Tell("routine");
    co_await EndOfFrame();
    Tell("end");
  }());
  Post([] { Tell("posted"); });
  Request::Open()->HandIn([] { Tell("answer"); });
  Host::SendMessage("a", "Say", "host");
  TakeStory();
  EXPECT_EQ(StepAndTake(),
            "input host answer posted triggers pointers a.first a.frame routine delayed animation a.late "
            "gone.off gone- rendering end");
}

TEST_F(Frames, TurnsGoByOrderValueThenByCreation) {
  const Ref<Teller> a = Make("a", nullptr, false);
  Make("b");
  Make<EarlyThenLast>("c");
  Step();
  a->GetOwner().SetActive(true);
  TakeStory();
  // a was activated last but made first, so it goes before b. The orders -10 and 10 put c first
  // among the frame turns and last among the late ones.
  EXPECT_EQ(StepAndTake(), "a.first c.frame a.frame b.frame a.late b.late c.late");
}

TEST_F(Frames, WhoTakesPartIsFixedAtTheirBeginning) {
  const Ref<Teller> a = Make("a"), blinks = Make("blinks"), leaves = Make("leaves"), joins = Make("joins");
  joins->SetEnabled(false);
  Step();
  a->quiet = true;
  // blinks keeps its turn although it was off for a moment, and leaves loses its turn. joins waits
  // for the next frame, which it begins with its first call.
  a->Once("frame", [&] {
    blinks->SetEnabled(false);
    blinks->SetEnabled(true);
    leaves->SetEnabled(false);
    joins->SetEnabled(true);
  });
  TakeStory();
  EXPECT_EQ(StepAndTake(), "blinks.off blinks.on leaves.off joins.on blinks.frame blinks.late");
  EXPECT_EQ(StepAndTake(), "joins.first blinks.frame joins.frame blinks.late joins.late");
}

TEST_F(Frames, AnExceptionEndsOnlyItsCall) {
  // A Step inside a frame raises. The error costs a the rest of this hook, but not its late turn.
  Make("a")->Once("frame", [] { Step(); });
  Make("b");
  TakeStory();
  EXPECT_EQ(StepAndTake(), "a.first b.first a.frame b.frame a.late b.late");
  EXPECT_THAT(TakeLog(), Lines("Teller of \"a\": a frame is under way"));
}

TEST_F(Frames, AClassTakesOnlyTheTurnsThatItOverrides) {
  struct Idle : Component {};
  struct Public : Idle {
    void OnFrame() override {}
  };
  class Private : public Component {
    void OnLateFrame() override {}
  };
  struct Heir : Private {};
  using testing::ElementsAre;
  // An override counts even if it is private or inherited: Heir declares nothing and has the third
  // flag from Private.
  EXPECT_THAT(Component::ClassOf<Idle>().takes, ElementsAre(false, false, false));
  EXPECT_THAT(Component::ClassOf<Public>().takes, ElementsAre(false, true, false));
  EXPECT_THAT(Component::ClassOf<Heir>().takes, ElementsAre(false, false, true));
}

TEST_F(Frames, AllocateNothingAfterWarmUp) {
  struct Blinker : Component {
    void OnFrame() override {
      const Ref<SceneObject> child = GetOwner().FindChild("child");
      child->SetActive(!child->IsActive());
      GetTransform().Move(Vector3::Up);
      Post([] {});
    }
    Routine<> Loop() {
      for (;;) {
        co_await NextFrame();
        co_await EndOfFrame();
      }
    }
  };
  const Ref<Blinker> blinker = SceneObject::Create("parent")->Add<Blinker>();
  // Kept quiet because words added to the story could allocate and spoil the count.
  Make("child", blinker->GetOwner())->quiet = true;
  blinker->Start(blinker->Loop());
  Step(FrameSeconds, 10);
  EXPECT_EQ(test::CountAllocations([] { Step(FrameSeconds, 10); }), 0u);
}

TEST_F(Frames, ShutDownTellsAllThenEndsTheYoungestRootFirst) {
  const Ref<Teller> a = Make("a"), b = Make("b");
  Make("child", a->GetOwner())->SetEnabled(false);
  Make("never", nullptr, false);
  b->GetOwner().Persist();
  // late is made while b ends and is then the youngest root, so it ends before a. child is
  // disabled and gets no "off", but still its quit and its last call.
  b->Once("-", [] { Make("late"); });

  Request::Open([] { Tell("cancelled"); });
  TakeStory();
  client.ShutDown();
  EXPECT_EQ(TakeStory(),
            "a.quit b.quit child.quit cancelled b.off b- late+ late.on late.off late- a.off a- child-");
}
}  // namespace
}  // namespace platform
