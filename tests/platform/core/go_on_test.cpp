#include "platform/core/go_on.h"

#include "support/world_test.h"

namespace platform {
namespace {
using test::Lines, test::Raises;
using GoingOn = test::WorldTest;

TEST_F(GoingOn, PassesOverWhatIsNotBuiltAndNothingElse) {
  for (int round = 0; round < 2; ++round) GoOn([] { throw NotBuilt("Lamp.Light"); });
  EXPECT_THAT(TakeLog(), Lines("not built yet: Lamp.Light"));
  EXPECT_THAT([] { GoOn([] { throw Error("dark"); }); }, Raises("dark"));
}
}  // namespace
}  // namespace platform
