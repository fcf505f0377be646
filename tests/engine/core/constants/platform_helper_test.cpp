/*
 * Checks that the mode follows the platform number in the client's options until SetPlatformMode
 * overrides it.
 */
#include "engine/core/constants/platform_helper.h"

#include "support/world_test.h"

namespace {
using PlatformHelperTest = test::WorldTest;

TEST_F(PlatformHelperTest, FollowsThePlatformUntilItIsSet) {
  using enum PlatformMode;
  for (const auto& [platform, mode] :
       {std::pair(7, EDITOR), {2, PC}, {0, MOBILE}, {8, MOBILE}, {11, MOBILE}}) {
    client.options.platform = platform;
    Restart();
    EXPECT_EQ(PlatformHelper::GetPlatformMode(), mode) << platform;
  }
  // The platform is still 11, which means MOBILE, so PC can only come from the call.
  Restart();
  PlatformHelper::SetPlatformMode(PC);
  EXPECT_TRUE(PlatformHelper::InPCPlatform());
}
}  // namespace
