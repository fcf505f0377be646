/*
 * Drives two timer heaps frame by frame, one on real time and one on game time, and reads the
 * result as a string of letters. Note makes an action that appends its letter, and FiredIn runs
 * one frame and hands over the letters it produced. The tests fix when a timer is due, in which
 * order timers fire, and what happens when an action deletes, adds, throws or outlives its target.
 */
#include "foundation/time/timer_heap.h"

#include "platform/core/clock.h"
#include "support/allocations.h"
#include "support/game_test.h"

namespace test {
namespace {
using namespace platform;
using testing::ElementsAre;
using testing::Pair;

class TimerHeapTest : public GameTest {
 protected:
  TimerHeapTest() { Step(0); }

  Action<> Note(char letter) {
    // The action holds a reference to the fixture's string, so it must not fire after the fixture
    // is gone.
    return Action<>::Unowned([&fired = fired, letter] { fired += letter; });
  }
  // What fires in one frame of that length.
  std::string FiredIn(double milliseconds) {
    Step(milliseconds / 1000);
    // Emptying the string here makes each call report its own frame alone.
    return std::exchange(fired, {});
  }

  std::string fired;
};

TEST_F(TimerHeapTest, ATimerIsDueOneMillisecondAfterItsDelay) {
  TimerHeap::AddTimer(20, 0, Note('c'));
  TimerHeap::AddTimer(0, 0, Note('a'));
  TimerHeap::AddTimer(10, -5, Note('b'));
  // As an unsigned delay this is 4'294'967'286, yet it fires ahead of a delay of 0, while the
  // delay of 2'592'000'001 in the test of the months is waited out in full.
  TimerHeap::AddTimer(static_cast<uint32_t>(-10), 0, Note('d'));
  EXPECT_EQ(FiredIn(0), "");
  EXPECT_EQ(FiredIn(10), "da");
  // The clock is at 21 now: 'b' was due at 11 and 'c' at 21. The negative interval of 'b' does not
  // make it repeat.
  EXPECT_EQ(FiredIn(11), "bc");
  EXPECT_EQ(FiredIn(1000), "");
}

TEST_F(TimerHeapTest, TimersThatAreDueTogetherFireInTheOrderOfTheHeap) {
  for (const char letter : {'a', 'b', 'c'}) TimerHeap::AddTimer(0, 0, Note(letter));
  EXPECT_EQ(FiredIn(1), "cab");
}

TEST_F(TimerHeapTest, ARepeatingTimerCatchesUpAndKeepsItsPhase) {
  TimerHeap::AddTimer(0, 100, Note('a'));
  TimerHeap::AddTimer(250, 0, Note('b'));
  // 'a' is due at 1, 101, 201, 301 and 401 and 'b' at 251, so one long frame fires them in the
  // order of their times. The next 'a' is due at 501, not 100 ms after this frame.
  EXPECT_EQ(FiredIn(450), "aaabaa");
  EXPECT_EQ(FiredIn(50), "");
  EXPECT_EQ(FiredIn(1), "a");
}

TEST_F(TimerHeapTest, ATickLosesItsFractionButNeverAWholeMillisecond) {
  TimerHeap::AddTimer(0, 1, Note('a'));
  for (int frame = 0; frame < 1000; ++frame) {
    const size_t milliseconds = 1 + frame % 40;
    ASSERT_EQ(FiredIn(milliseconds).size(), milliseconds) << frame;
  }
  // The 0.9 ms left over are dropped in each frame; carried over, they would yield a second 'a' by
  // the second frame.
  for (int frame = 0; frame < 3; ++frame) EXPECT_EQ(FiredIn(1.9), "a");
}

TEST_F(TimerHeapTest, RealTimeMakesUpForAPauseAndGameTimeDoesNot) {
  TimerHeap::AddTimer(0, 250, Note('r'));
  FrameTimerHeap::AddTimer(0, 250, Note('g'));
  EXPECT_EQ(FiredIn(500), "rrgg");
  Clock::SetTimeScale(0);
  EXPECT_EQ(FiredIn(1000), "");
  Clock::SetTimeScale(0.5f);
  // Real time has reached 2000 ms, so the six firings from 501 to 1751 come at once. Game time
  // gained only 250 and stands at 750, which is enough for the one at 501.
  EXPECT_EQ(FiredIn(500), "rrrrrrg");
}

TEST_F(TimerHeapTest, GameTimeAddsUpToWholeMilliseconds) {
  FrameTimerHeap::AddTimer(799, 0, Note('g'));
  for (int frame = 1; frame < 8; ++frame) EXPECT_EQ(FiredIn(100), "");
  // 0.1 s has no exact binary form, but eight such frames must still add up to the full 800 ms at
  // which the timer is due.
  EXPECT_EQ(FiredIn(100), "g");
}

// A clock of 32 bits would begin anew after 49.7 days.
TEST_F(TimerHeapTest, TheClocksGoOnForMonths) {
  constexpr int32_t TenDays = 10 * 24 * 3'600'000;
  TimerHeap::AddTimer(0, TenDays, Note('r'));
  FrameTimerHeap::AddTimer(0, TenDays, Note('g'));
  // The suffix keeps the product unsigned, as 2'592'000'000 does not fit into an int32_t. The
  // timer falls just after the fourth 'r'.
  TimerHeap::AddTimer(3u * TenDays + 1, 0, Note('m'));
  EXPECT_EQ(FiredIn(4.5 * TenDays), "rrrrmrggggg");
  // This jump takes the clocks from 3'888'000'000 to 4'752'000'000, past the 2^32 mark.
  EXPECT_EQ(FiredIn(TenDays), "rg");
  TimerHeap::AddTimer(0, 0, Note('a'));
  EXPECT_EQ(FiredIn(1), "a");
}

TEST_F(TimerHeapTest, EachHeapHasItsOwnIdsAndResetBeginsThemAgain) {
  FiredIn(500);
  EXPECT_EQ(TimerHeap::AddTimer(0, 0, Note('a')), 1u);
  EXPECT_EQ(FrameTimerHeap::AddTimer(0, 0, Note('g')), 1u);
  TimerHeap::Reset();
  EXPECT_EQ(TimerHeap::AddTimer(0, 0, Note('b')), 1u);
  TimerHeap::AddTimer(0, 0, Note('c'));
  // The id 1 belonged to 'a' before the reset and now means 'b', so an id kept across a reset hits
  // another timer.
  TimerHeap::DelTimer(1);
  TimerHeap::DelTimer(TimerHeap::INVALID_ID);
  EXPECT_EQ(FiredIn(250), "cg");
}

TEST_F(TimerHeapTest, AnActionMayDeleteAndAddTimers) {
  const uint32_t victim = TimerHeap::AddTimer(5, 0, Note('v'));
  uint32_t self = 0;
  const auto act = [&](const std::string& text) {
    TimerHeap::DelTimer(self);
    TimerHeap::DelTimer(victim);
    TimerHeap::AddTimer(0, 0, Note('n'));
    fired += text;  // the text lies in the deleted timer
  };
  self = TimerHeap::AddTimer(0, 1, Action<const std::string&>::Unowned(act), "too long for a short string");
  // The new timer counts its delay from the end of this frame, so 'n' waits for the next one.
  EXPECT_EQ(FiredIn(100), "too long for a short string");
  EXPECT_EQ(FiredIn(100), "n");
}

TEST_F(TimerHeapTest, EachFiringGetsTheArgumentsWhole) {
  // The text is taken by value and then changed; the timer's own copy must stay "a", or the second
  // firing would differ from the first "abb".
  const auto note = [&](std::string text, size_t count, char letter) { fired += text.append(count, letter); };
  TimerHeap::AddTimer(0, 1, Action<std::string, size_t, char>::Unowned(note), "a", 2, 'b');
  EXPECT_EQ(FiredIn(2), "abbabb");
}

TEST_F(TimerHeapTest, AFailureEndsTheTickAndTheRestFiresInTheNext) {
  TimerHeap::AddTimer(0, 1000, Action<>::Unowned([] { throw Error("broken"); }));
  TimerHeap::AddTimer(1, 0, Action<>());
  TimerHeap::AddTimer(2, 0, Note('a'));
  EXPECT_EQ(FiredIn(10), "");
  EXPECT_EQ(FiredIn(0), "");
  EXPECT_EQ(FiredIn(0), "a");
  // The repeating timer that threw is still scheduled and throws again at 1001.
  FiredIn(1000);
  EXPECT_THAT(TakeLog(), Lines("broken", "null reference", "broken"));
}

// The lock would not let the farewell in.
TEST_F(TimerHeapTest, HoweverATimerEndsWhatItHasCapturedMayUseTheHeap) {
  const auto add = [&](Object& target, int32_t interval) {
    // A shared_ptr runs its deleter even for a null pointer. The local copy goes on return, so the
    // one captured by the action is the last, and the deleter runs when the timer lets go of that
    // action.
    const std::shared_ptr<void> farewell(nullptr, [&](void*) { TimerHeap::AddTimer(0, 0, Note('f')); });
    return TimerHeap::AddTimer(0, interval, Action<>::Of(target, [&, farewell] { fired += 'a'; }));
  };
  auto target = std::make_unique<Object>();

  add(*target, 0);
  EXPECT_EQ(FiredIn(1), "a");
  EXPECT_EQ(FiredIn(1), "f") << "fired";

  TimerHeap::DelTimer(add(*target, 1));
  EXPECT_EQ(FiredIn(1), "f") << "deleted";

  add(*target, 1);
  TimerHeap::Reset();
  EXPECT_EQ(FiredIn(1), "f") << "reset";

  add(*target, 1);
  // The timer stays in the heap until it is due; then it is dropped without firing, and only that
  // frame adds 'f'.
  target.reset();
  EXPECT_EQ(FiredIn(1), "");
  EXPECT_EQ(FiredIn(1), "f") << "its target is gone";
}

TEST_F(TimerHeapTest, ATickThatFiresNothingAllocatesNothing) {
  TimerHeap::AddTimer(10'000, 0, Note('a'));
  FrameTimerHeap::AddTimer(10'000, 0, Note('a'));
  Step();
  EXPECT_EQ(CountAllocations([] { Step(); }), 0u);
}

TEST_F(TimerHeapTest, StatisticsCountByName) {
  TimerHeap::OnAddTimerData("tips", 100);
  TimerHeap::OnAddTimerData("chat", 5);
  TimerHeap::OnAddTimerData("tips", 200);
  for (const char* name : {"tips", "chat", "chat", "unknown"}) TimerHeap::OnDelTimerData(name);
  // Deleting can push the first number below zero, as one add and two deletes of "chat" give -1. A
  // name that was never added gets no entry.
  EXPECT_THAT(TimerHeap::timerDataList(),
              ElementsAre(Pair("tips", TimerVAData{1, 200, 2}), Pair("chat", TimerVAData{-1, 5, 1})));
}
}  // namespace
}  // namespace test
