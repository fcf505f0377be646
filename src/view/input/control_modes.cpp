#include "view/input/control_modes.h"

#include "foundation/system/engine_prop_utils.h"
#include "view/input/steered_player.h"

using platform::RuntimePlatform;

namespace {
constexpr uint8_t ChoseWebPlayer = 1;
}  // namespace

MouseClickMode view::GetMouseClickMode() {
  const uint8_t chosen = SteeredPlayer::Settings().control_setting_chosen;
  if (chosen != 0) return chosen == ChoseWebPlayer ? MouseClickMode::WebPlayerMode : MouseClickMode::LoLMode;
  const RuntimePlatform platform = EnginePropUtils::Instance().Platform;
  const bool isWindows =
      platform == RuntimePlatform::WindowsPlayer || platform == RuntimePlatform::WindowsEditor;
  return isWindows ? MouseClickMode::LoLMode : MouseClickMode::WebPlayerMode;
}

SkillKeyMode view::GetSkillKeyMode() {
  const SteeredPlayer& settings = SteeredPlayer::Settings();
  const uint8_t chosen = GetMouseClickMode() == MouseClickMode::LoLMode ? settings.control_setting_lol_move
                                                                        : settings.control_setting_web_player;
  return chosen == 0 ? SkillKeyMode::Number : static_cast<SkillKeyMode>(chosen);
}
