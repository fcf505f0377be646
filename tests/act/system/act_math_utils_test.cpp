/*
 * Checks the random and comparing helpers of ACTMathUtils, with foretold draws so that the results
 * are fixed.
 */
#include "act/system/act_math_utils.h"

#include "act/act_test.h"
#include "platform/core/random.h"

namespace act {
namespace {
using testing::ElementsAre;
using ActMaths = ActTest;

TEST_F(ActMaths, ShufflesAllIntegersBetweenTheTwo) {
  platform::Random::Engine().Foretell({0, 0.5, 0, 0});
  // The result is that of a shuffle from the back. The draws pick places 0, 2, 0 and 0, which
  // turns 12345 into 52341, 52431, 42531 and 24531.
  EXPECT_THAT(ACTMathUtils::RandomSequence(5, 1), ElementsAre(2, 4, 5, 3, 1));
  EXPECT_THAT(ACTMathUtils::RandomSequence(3, 3), ElementsAre(3));
}

TEST_F(ActMaths, TellsWhetherSizesDiffer) {
  // The sign does not count, nor does a difference of about 0.0000001, while 0.00001 does.
  EXPECT_FALSE(ACTMathUtils::SizesDiffer(2, -2) || ACTMathUtils::SizesDiffer(0.1f, 0.1000001f));
  EXPECT_TRUE(ACTMathUtils::SizesDiffer(1, 1.5f) && ACTMathUtils::SizesDiffer(1.00001f, 1));
}

TEST_F(ActMaths, PicksByWeight) {
  const auto pick = [](auto weights, double place) {
    platform::Random::Engine().Foretell({place});
    return ACTMathUtils::WeightedRandom(weights);
  };
  // The running sums are 0, 1, 4 and 1, 1, 4. A draw picks the first entry whose sum reaches it:
  // for parts, 0.25 * 4 = 1 gives entry 0 and 0.26 * 4 = 1.04 gives entry 2.
  const std::vector<int32_t> whole{0, 1, 3};
  const std::vector<float> parts{1, 0, 3};
  EXPECT_EQ(pick(std::span(whole), 0), 0);  // though its weight is 0
  EXPECT_EQ(pick(std::span(whole), 0.3), 1);
  EXPECT_EQ(pick(std::span(whole), 0.5), 2);
  EXPECT_EQ(pick(std::span(parts), 0.25), 0);
  EXPECT_EQ(pick(std::span(parts), 0.26), 2);
  EXPECT_EQ(ACTMathUtils::WeightedRandom(std::span<const float>()), -1);
}
}  // namespace
}  // namespace act
