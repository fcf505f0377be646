/*
 * Turns a LuaUIDial's marker round a ring of eight slots and checks where it passes, where it
 * rests and when the table hears of the end. Marked turns the marker's position into a slot
 * number, and Follow steps the clock and notes each change until __endroundturn__ arrives. The
 * other tests try extreme frame times and settings, an inactive panel, and slots or a marker that
 * are missing or vanish during a turn.
 */
#include "ui/widgets/lua_ui_dial.h"

#include <limits>

#include "platform/core/clock.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

constexpr float NoNumber = std::numeric_limits<float>::quiet_NaN();

// Eight slots, 100 apart, and a table "Wheel".
struct LuaUIDials : ui::WidgetTest {
  // Awake is recorded although no test expects it: the checks want the exact calls, so a dial that
  // called it would fail them.
  LuaUIDials() : WidgetTest({"Awake", "__endroundturn__"}) {
    for (int i = 0; i < 8; ++i)
      SceneObject::Create("slot", container)->GetTransform().SetPosition({i * 100.0f, 50, 0});
  }

  LuaUIDial& Add() const { return AddWidget<LuaUIDial>(panel, "LuaUIDial", "Wheel"); }

  // The number of the slot under the marker, from 1, or 0 while that is hidden.
  int Marked() const {
    const Vector3 place = marker->GetTransform().GetPosition();
    // The slots stand at x = 0, 100, 200 and so on, so x = 200 gives 200 / 100 + 1 = 3.
    return place == LuaUIDial::HIDE_POSITION ? 0 : static_cast<int>(place.x / 100) + 1;
  }
  // The slots that the marker comes to, until the table hears of the end.
  std::vector<int> Follow(double frame = 1.0 / 64) {
    std::vector<int> way{Marked()};
    // The limit keeps a dial that never ends from hanging the test; at 64 frames a second it
    // allows about 31 s.
    for (int i = 0; i < 2000; ++i) {
      Step(frame);
      // Notes changes only, so a marker that stays on a slot for many frames appears once.
      if (Marked() != way.back()) way.push_back(Marked());
      const std::vector<std::string> calls = TakeCalls();
      if (calls.empty()) continue;
      EXPECT_THAT(calls, ElementsAre("Wheel:__endroundturn__()"));
      return way;
    }
    ADD_FAILURE() << "there is no end";
    return way;
  }

  const Ref<SceneObject> container = SceneObject::Create("Container_Items", panel);
  const Ref<SceneObject> marker = SceneObject::Create("Image_Select", panel);
};

TEST_F(LuaUIDials, GoRoundTheRingAndRestOnTheChosenSlot) {
  LuaUIDial& dial = Add();
  EXPECT_EQ(Marked(), 0);
  dial.StartTurn({3});
  std::vector<int> expected{0};  // it shows with its first step
  // The marker sets out from slot 1 and first shows on slot 2. Six rounds of 8 and 2 more steps
  // make 50, and 50 % 8 + 1 = 3 is the target.
  for (int i = 1; i <= 6 * 8 + 2; ++i) expected.push_back(i % 8 + 1);
  expected.push_back(0);
  const double start = Clock::GameTime();
  EXPECT_EQ(Follow(), expected);
  EXPECT_NEAR(Clock::GameTime() - start, 3 + 1, 0.5);  // and slowly to the end
  // Time goes on after the turn, to show that the end is not told twice.
  Step(1, 5);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(LuaUIDials, RunToOneTargetAfterTheOtherBeforeTheyTellOfTheEnd) {
  LuaUIDial& dial = Add();
  dial.totalTurns = 0;
  dial.StartTurn({3, 5});
  // Without full rounds the way is short: to 3, hidden, then on from 3 to 5. The end is told after
  // the second target, not in between.
  EXPECT_THAT(Follow(), ElementsAre(0, 2, 3, 0, 4, 5, 0));
  dial.StartTurn({6});
  for (int i = 0; i < 99 && Marked() != 6; ++i) Step();
  Step();
  dial.StartTurn({8});  // while the marker rests
  // The new turn replaces the resting one and goes on from 6. Follow stops at the first call, so
  // the turn that was cut off has told of no end.
  EXPECT_THAT(Follow(), ElementsAre(6, 0, 7, 8, 0));
}

// Numbers outside 1 to 8 wrap round the ring: 9 becomes 1, while 0 and -8 become 8. The smallest
// int32_t is a multiple of 8 and so gives 8 as well, but subtracting 1 from it in 32 bits would
// overflow. NaN fails every comparison, so a loop that waits for a speed or time to pass a bound
// might not end.
TEST_F(LuaUIDials, EndOnTheTargetWhateverTheFramesAndNumbers) {
  constexpr struct {
    int32_t slot;
    int expected;
    double frame = 1.0 / 64;
    float stateTime = 1;
    float minSpeed = 3;
    int32_t totalTurns = 6;
  } Cases[] = {
      {.slot = 3, .expected = 3, .frame = 0.3},
      {.slot = 3, .expected = 3, .frame = 0.7},
      {.slot = 3, .expected = 3, .frame = 5},
      {.slot = 3, .expected = 3, .minSpeed = 0},
      {.slot = 3, .expected = 3, .frame = 0.3, .minSpeed = 0},
      {.slot = 3, .expected = 3, .minSpeed = -2},
      {.slot = 3, .expected = 3, .minSpeed = NoNumber},
      {.slot = 3, .expected = 3, .stateTime = 0},
      {.slot = 3, .expected = 3, .stateTime = 0, .minSpeed = 0},
      {.slot = 3, .expected = 3, .stateTime = -1},
      {.slot = 3, .expected = 3, .stateTime = NoNumber},
      {.slot = 3, .expected = 3, .totalTurns = -4},
      {.slot = 9, .expected = 1},
      {.slot = 0, .expected = 8},
      {.slot = -8, .expected = 8},
      {.slot = std::numeric_limits<int32_t>::min(), .expected = 8},
  };
  LuaUIDial& dial = Add();
  for (const auto& [slot, expected, frame, stateTime, minSpeed, totalTurns] : Cases) {
    SCOPED_TRACE(fmt::format("slot {} in frames of {} s, {} s, {} slots/s, {} turns", slot, frame, stateTime,
                             minSpeed, totalTurns));
    dial.stateTime = stateTime;
    dial.minSpeed = minSpeed;
    dial.totalTurns = totalTurns;
    dial.StartTurn({slot});
    int last = 0;
    for (int i = 0; i < 2000 && TakeCalls().empty(); ++i) {
      // Read before the step, because the marker is already hidden when the end is told. The
      // target thus has to be on show in at least one frame, even if a frame takes 5 s.
      if (Marked() != 0) last = Marked();
      Step(frame);
    }
    EXPECT_EQ(last, expected);
    EXPECT_EQ(Marked(), 0);
  }
}

TEST_F(LuaUIDials, WaitUntilTheyAreOnShow) {
  panel.SetActive(false);
  LuaUIDial& dial = Add();
  dial.StartTurn({2});
  Step();
  panel.SetActive(true);
  // Fails by itself if the turn that was asked for while hidden does not finish.
  Follow();
}

TEST_F(LuaUIDials, RefuseATurnWithoutSlotsOrMarker) {
  const auto refuse = [this] {
    Add().StartTurn({1, 2});
    // Several frames pass, so a refusal that was logged anew in each of them would be noticed.
    Step(1, 3);
    EXPECT_THAT(TakeLog(),
                Lines("cannot turn: it needs slots in a child Container_Items, and a child Image_Select"));
    EXPECT_THAT(TakeCalls(), IsEmpty());
  };
  for (const Ref<SceneObject>& slot : container->GetChildren()) DestroyNow(slot);
  refuse();
  DestroyNow(container);
  refuse();
  // Slots are present again, which leaves the marker as the only thing lacking.
  Cover("slot", Cover("Container_Items", panel));
  DestroyNow(marker);
  refuse();
}

TEST_F(LuaUIDials, OutliveTheirParts) {
  Add().StartTurn({2, 4});
  Step();
  // The turn is under way and the second target still to come when its slots vanish.
  for (const Ref<SceneObject>& slot : container->GetChildren()) DestroyNow(slot);
  Step(0.5, 6);
  DestroyNow(marker);
  Step(0.5, 30);
  // One complaint is allowed, but not one for each frame.
  EXPECT_THAT(TakeLog(), testing::SizeIs(testing::Le(1)));
}
}  // namespace
