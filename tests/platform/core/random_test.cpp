#include "platform/core/random.h"

#include <gmock/gmock.h>

#include <set>

namespace platform {
namespace {
TEST(Randoms, IntsCoverTheirRangeWithoutItsEnd) {
  const struct {
    int begin, end;
    std::set<int> drawn;
  } cases[] = {{-1, 2, {-1, 0, 1}}, {5, 5, {5}}, {3, 1, {2, 3}}, {INT32_MAX - 1, INT32_MAX, {INT32_MAX - 1}}};
  Random random(1);
  for (const auto& [begin, end, expected] : cases) {
    std::set<int> drawn;
    for (int i = 0; i < 100; ++i) drawn.insert(random.Int(begin, end));
    EXPECT_EQ(drawn, expected);
  }
}

TEST(Randoms, ForetoldDrawsComeFirstAndThenThoseOfTheSeed) {
  Random random(0);
  random.Foretell({1, 0, 1});
  EXPECT_EQ(random.Int(INT32_MIN, INT32_MAX), INT32_MAX - 1);
  EXPECT_EQ(random.Float(2, 3), 2);
  EXPECT_EQ(random.Float(2, 3), 3);
  EXPECT_EQ(random.Int(0, 0x10000), 0xE220) << "the first number of the published generator";
  EXPECT_EQ(random.DrawsUsed(), 4u);
}
}  // namespace
}  // namespace platform
