#include "view/input/control_modes.h"

#include "support/world_test.h"
#include "view/input/steered_player.h"

namespace view {
namespace {
using ControlModes = test::WorldTest;

TEST_F(ControlModes, FollowThePlatformUntilThePlayerChooses) {
  using enum MouseClickMode;
  for (const auto& [platform, mode] :
       {std::pair(2, LoLMode), {7, LoLMode}, {0, WebPlayerMode}, {11, WebPlayerMode}}) {
    client.options.platform = platform;
    Restart();
    EXPECT_EQ(GetMouseClickMode(), mode) << platform;
    EXPECT_EQ(GetSkillKeyMode(), SkillKeyMode::Number) << platform;
  }
  struct : Entity, SteeredPlayer {
  } player;
  SteeredPlayer::ThePlayer() = player;
  player.control_setting_lol_move = 2;
  for (const auto& [chosen, mode, keys] :
       {std::tuple(1, WebPlayerMode, SkillKeyMode::Number), {2, LoLMode, SkillKeyMode::QWER}}) {
    player.control_setting_chosen = static_cast<uint8_t>(chosen);
    EXPECT_EQ(GetMouseClickMode(), mode) << chosen;
    EXPECT_EQ(GetSkillKeyMode(), keys) << chosen;
  }
}
}  // namespace
}  // namespace view
