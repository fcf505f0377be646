#pragma once

#include <cstdint>
#include <string>

#include "foundation/text/a10001.h"
#include "platform/core/object.h"
#include "view/input/pc_control_manager.h"

// From its first use on, lets the player steer by keys on a desktop, and wherever the camera is free. It also
// tells the settings screen how he steers.
class KeyboardManager final : public platform::Object {
 public:
  static KeyboardManager& GetInstance();
  KeyboardManager();

  // The place of his way to use the mouse in the list of both.
  static int32_t GetChosenMode();
  // The names of the skill keys: those for either way to use the mouse, and those in force.
  const std::string& GetWebPlayerControlMode() const;
  const std::string& GetLOLPlayerControlMode() const;
  const std::string& GetCurrentSkillString() const;

 private:
  void Update();
  const std::string& NameOf(uint8_t layout) const { return layout > 1 ? modeTwoString : modeOneString; }

  PCControlManager controls;
  const std::string modeOneString = a10001::GetString(11128);
  const std::string modeTwoString = a10001::GetString(11129);
};
