#pragma once

#include <cstdint>

#include "platform/core/singleton.h"

// What the player has chosen to show.
struct PlayerSettingManager {
  static PlayerSettingManager& GetInstance() { return platform::Singleton<PlayerSettingManager>(); }

  int32_t curQualityLevel = 0;  // the lowest

  int32_t maxScreenPlayerCount = 20;  // without the player himself
  int32_t maxScreenMonsterCount = 30;

  bool hidePlayer = false;  // the player himself
  bool hideMonster = false, notHideBoss = false;
  bool hideNpc = false;
  bool hidePet = false;  // all of them

  // Pieces of his own. Others don't see these either.
  bool hideMyFabao = false, hideMyManteau = false, hideMyGuard = false, hideMyWing = false;
  // Other players with all that belongs to them, or only some of that.
  bool hideOtherPlayer = false;
  bool hideOtherPet = false, hideOtherFabao = false, hideOtherGuard = false, hideOtherWing = false;
  bool hideOtherFlow = false, hideOtherSkillFx = false;
  bool disableFx = false;  // of everybody's equipment

  // In metres. The player sees no fights of others that are farther away.
  float battleDistanceLimit() const;
};
