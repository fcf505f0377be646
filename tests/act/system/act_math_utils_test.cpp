#include "act/system/act_math_utils.h"

#include "act/act_test.h"
#include "platform/core/random.h"

namespace act {
namespace {
using testing::ElementsAre, testing::UnorderedElementsAre;
using ActMaths = ActTest;

TEST_F(ActMaths, ShufflesAllIntegersBetweenTheTwo) {
  EXPECT_THAT(ACTMathUtils::RandomSequence(5, 1), UnorderedElementsAre(1, 2, 3, 4, 5));
  EXPECT_THAT(ACTMathUtils::RandomSequence(3, 3), ElementsAre(3));
}

TEST_F(ActMaths, PicksByWeight) {
  const auto pick = [](auto weights, double place) {
    platform::Random::Engine().Foretell({place});
    return ACTMathUtils::WeightedRandom(weights);
  };
  const std::vector<int32_t> whole{0, 1, 3};
  const std::vector<float> parts{1, 0, 3};
  EXPECT_EQ(pick(std::span(whole), 0), 0);  // though it weighs nothing
  EXPECT_EQ(pick(std::span(whole), 0.3), 1);
  EXPECT_EQ(pick(std::span(whole), 0.5), 2);
  EXPECT_EQ(pick(std::span(parts), 0.25), 0);
  EXPECT_EQ(pick(std::span(parts), 0.26), 2);
  EXPECT_EQ(ACTMathUtils::WeightedRandom(std::span<const float>()), -1);
}
}  // namespace
}  // namespace act
