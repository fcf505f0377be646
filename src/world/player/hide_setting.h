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

  // The one that isn't among them, since it has a second switch: that leaves out the monsters that count as
  // bosses, and can be turned on only while hiding.
  static void SetHideMonster(int32_t mode, bool notHideBoss);

  std::string_view name;
  bool PlayerSettingManager::*flag;
  bool keeps;  // any other mode leaves the flag as it is, where it would else show
  bool (*concerns)(const EntityCreature& creature) = nullptr;  // null if it only switches others
  void (*apply)(EntityCreature& creature) = nullptr;
  // While this flag is set, so is the other. Its switch sets both.
  bool PlayerSettingManager::*everybodys = nullptr;
  bool isLazy = false;  // a mode that holds already isn't applied again
};
