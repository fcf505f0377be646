#pragma once

#include <cstdint>

#include "platform/core/singleton.h"

// What the player has chosen to see and hear. Scripts push every choice in, and nothing keeps it on disk.
// `HideSetting` sets what is hidden.
class PlayerSettingManager {
 public:
  static PlayerSettingManager& GetInstance() { return platform::Singleton<PlayerSettingManager>(); }

  // ---- Quality ----

  // As the settings screen counts: 0 is high, 1 medium and 2 low.
  void SetGameQuality(int32_t value);
  // Is added to the chosen level.
  void SetGameQualityDelta(int32_t delta);
  void ResetCurQualityLevel();
  // Gives the picture of the lowest level, but leaves resolution and frame rate.
  void SetUseLowQuality();
  // 1 gives real shadows, and anything else spots.
  void SetRealTimeShadow(int32_t mode);

  // Of levels 0 is low and 2 high.
  int32_t globalQualityLevel = 0;  // as chosen
  int32_t qualityDelta = 0;
  int32_t curQualityLevel = 0;  // the one that holds

  // ---- Sound ----

  // Of the interface and of fights. The music's volume is set at `BgMusicManager`.
  void SetSoundVolume(float value);
  // Muting twice forgets the volumes.
  void TempCloseMusicAndSoundVolume();
  void ResetMusicAndSoundVolume();

  // ---- Crowds ----

  // Shows as many other players, in the order of their coming.
  void SetMaxScreenPlayerCount(int32_t count);
  int32_t maxScreenPlayerCount = 20;   // without the player himself
  int32_t maxScreenMonsterCount = 30;  // a new limit counts for those who come later

  // ---- What is hidden ----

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
  // Of everybody. While one of these is set, so are the player's own and that of others.
  bool hideAllPeopelGuard = false, hideAllPeopelWing = false;
  bool disableFx = false;  // of everybody's equipment

  // In metres. The player sees no fights of others that are farther away.
  float battleDistanceLimit() const;

 private:
  float tempMusicVolume = 0, tempSoundVolume = 0;  // before they were muted
};
