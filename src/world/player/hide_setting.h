#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "world/player/player_setting_manager.h"

class EntityCreature;

// A switch by which the player hides some of what he sees. Scripts know it by its name. It holds at once for
// all who are there; those who come later look at its flag.
struct HideSetting {
  enum Mode : int32_t { Show, Hide };

  static std::span<const HideSetting> All();
  void Set(int32_t mode) const;

  // The one with a switch more, which can leave out the monsters that count as bosses. That one can only be
  // set while hiding.
  static void SetHideMonster(int32_t mode, bool notHideBoss);

  std::string_view name;
  bool PlayerSettingManager::*flag;
  bool keeps;  // what it was if the mode is none of the two, which otherwise shows
  bool (*concerns)(const EntityCreature& creature) = nullptr;  // null if it only switches other settings
  void (*apply)(EntityCreature& creature) = nullptr;
  bool PlayerSettingManager::*everybodys = nullptr;  // the flag that hides these, too, and switches this one
  bool isLazy = false;                               // does nothing if it is so already
};
