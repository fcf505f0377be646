#pragma once

#include <cstdint>
#include <string>

#include "foundation/text/a10001.h"
#include "platform/core/object.h"
#include "view/input/control_modes.h"
#include "view/input/pc_control_manager.h"

// From its first use on, lets the player steer by keys on a desktop, and wherever the camera is free. Tells
// the settings screen how he steers.
class KeyboardManager final : public platform::Object {
 public:
  static KeyboardManager& GetInstance();
  KeyboardManager();

  // The player's way to use the mouse, as its place in the list of the settings screen.
  static int32_t GetChosenMode();
  // The names of the skill keys: those for either way to use the mouse, and those in force.
  const std::string& GetWebPlayerControlMode() const;
  const std::string& GetLOLPlayerControlMode() const;
  const std::string& GetCurrentSkillString() const;

 private:
  void Update();
  const std::string& NameOf(uint8_t keys) const {
    return static_cast<SkillKeyMode>(keys) > SkillKeyMode::Number ? modeTwoString : modeOneString;
  }

  PCControlManager controls;
  const std::string updateName = a10001::GetString(11127);
  const std::string modeOneString = a10001::GetString(11128);
  const std::string modeTwoString = a10001::GetString(11129);
};
