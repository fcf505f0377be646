#include "view/input/keyboard_manager.h"

#include "engine/core/constants/platform_helper.h"
#include "engine/core/world/vorn_world.h"
#include "view/input/control_modes.h"
#include "view/input/free_camera.h"
#include "view/input/steered_player.h"

using namespace platform;

KeyboardManager& KeyboardManager::GetInstance() { return Singleton<KeyboardManager>(); }

KeyboardManager::KeyboardManager() {
  VornWorld::RegisterUpdate(updateName, Action<>::Of<&KeyboardManager::Update>(this));
}

void KeyboardManager::Update() {
  if (!PlatformHelper::InTouchPlatform() || view::IsCameraFree()) controls.PlayerKeyboardCtrl();
}

int32_t KeyboardManager::GetChosenMode() { return 1 - static_cast<int32_t>(view::GetMouseClickMode()); }

const std::string& KeyboardManager::GetWebPlayerControlMode() const {
  return NameOf(SteeredPlayer::Settings().control_setting_web_player);
}

const std::string& KeyboardManager::GetLOLPlayerControlMode() const {
  return NameOf(SteeredPlayer::Settings().control_setting_lol_move);
}

const std::string& KeyboardManager::GetCurrentSkillString() const {
  const bool isWebPlayer = view::GetMouseClickMode() == MouseClickMode::WebPlayerMode;
  return isWebPlayer ? GetWebPlayerControlMode() : GetLOLPlayerControlMode();
}
