#include "platform/core/go_on.h"

#include "support/world_test.h"

namespace platform {
namespace {
using test::Lines, test::Raises, testing::IsEmpty;
using GoingOn = test::WorldTest;

TEST_F(GoingOn, PassesOverWhatIsNotBuiltAndNothingElse) {
  for (int round = 0; round < 2; ++round) GoOn([] { throw NotBuilt("Lamp.Light"); });
  EXPECT_THAT(TakeLog(), Lines("not built yet: Lamp.Light"));
  EXPECT_THAT([] { GoOn([] { throw Error("dark"); }); }, Raises("dark"));
}

TEST_F(GoingOn, RunsWhatFollowsOnce) {
  int count = 0;
  const auto next = Action<>::Unowned([&] { ++count; });
  Action<> later;
  const auto goOn = [&](auto step) { GoOn(Action<Action<>>::Unowned(step), next); };

  goOn([](Action<>) { throw NotBuilt("Lamp.Light"); });
  EXPECT_EQ(count, 1);
  goOn([](Action<> done) {
    done();
    done();
  });
  EXPECT_EQ(count, 2);
  goOn([&](Action<> done) { later = done; });
  EXPECT_EQ(count, 2);
  later();
  EXPECT_EQ(count, 3);
  EXPECT_THAT(TakeLog(), Lines("not built yet: Lamp.Light"));
}

TEST_F(GoingOn, LeavesToTheCallerWhatTheFollowUpRaises) {
  const auto next = Action<>::Unowned([] { throw NotBuilt("Door.Open"); });
  const auto step = Action<Action<>>::Unowned([](Action<> done) { done(); });
  EXPECT_THAT([&] { GoOn(step, next); }, Raises("Door.Open"));
  EXPECT_THAT(TakeLog(), IsEmpty());
}
}  // namespace
}  // namespace platform
