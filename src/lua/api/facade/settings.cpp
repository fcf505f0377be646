#include <algorithm>

#include "audio/bg_music_manager.h"
#include "audio/sound_manager.h"
#include "combat/equipment/equip_manager.h"
#include "foundation/log/logger_helper.h"
#include "foundation/time/timer_heap.h"
#include "graphics/quality/fps_util.h"
#include "graphics/quality/graphics_quality.h"
#include "lua/api/facade/lua_facade.h"
#include "lua/api/hooks.h"
#include "platform/core/display.h"
#include "platform/script/binding.h"
#include "world/entity/entity_player.h"
#include "world/player/hide_setting.h"
#include "world/player/performace_manager.h"

// Music, sounds, what the player wants to see, and how fast the client runs.
namespace lua_api {
namespace {
using namespace platform;

// A script that changes the scene goes on without music.
void PlayBgMusic(int32_t musicId, bool fadeOut, bool fadeIn) try {
  BgMusicManager::GetInstance().PlayBgMusic(musicId, fadeOut, fadeIn);
} catch (const std::exception& error) {
  using namespace foundation;
  LoggerHelper::Error(WithoutStack("PlayBgMusic:{0}\n\n{1}"), error.what(), InnermostStack(error));
}

// Scripts know three levels.
int32_t GetAutoQualityLevel() {
  using enum GraphicsQuality::Quality;
  return static_cast<int32_t>(std::min(GraphicsQuality::AutoQualityLevel(), Low));
}

void AddAudio(FacadeRows& rows) {
  rows.Method("PlaySound",
              [](int32_t soundId) { return SoundManager::GetInstance().PlaySound(soundId, false); })
      .Method("StopSound", ToService<&SoundManager::StopSound>)
      .Method("ResetAllSound", ToService<&SoundManager::ResetAllSound>)
      .Method("PlayBgMusic", &PlayBgMusic)
      .Method("StopAllBgMusic", ToService<&BgMusicManager::StopAllBgMusic>)
      .Method("SetMusicVolume", ToService<&BgMusicManager::SetMusicVolume>)
      .Method("SetSoundVolume", ToService<&PlayerSettingManager::SetSoundVolume>)
      .Method("TempCloseMusicAndSoundVolume", ToService<&PlayerSettingManager::TempCloseMusicAndSoundVolume>)
      .Method("ResetMusicAndSoundVolume", ToService<&PlayerSettingManager::ResetMusicAndSoundVolume>);

  // Scripts may call `PlayVideo`, and nothing comes of that.
  rows.Method("PlayVideo", [](int32_t /*id*/, bool /*loop*/) {}).Method("IsPlayingVideo", [] {
    return IsPlayingVideo();
  });
}

void AddQuality(FacadeRows& rows) {
  using Settings = PlayerSettingManager;
  rows.Method("SetGameQuality", ToService<&Settings::SetGameQuality>)
      .Method("SetGameQualityDelta", ToService<&Settings::SetGameQualityDelta>)
      .Method("ResetCurQualityLevel", ToService<&Settings::ResetCurQualityLevel>)
      .Method("SetUseLowQuality", ToService<&Settings::SetUseLowQuality>)
      .Method("GetAutoQualityLevel", &GetAutoQualityLevel)
      .Method("SetRealTimeShadow", ToService<&Settings::SetRealTimeShadow>)
      .Method("SetMaxScreenPlayerCount", ToService<&Settings::SetMaxScreenPlayerCount>)
      .Method("GetMaxScreenPlayerCount", [] { return Settings::GetInstance().maxScreenPlayerCount; })
      .Method("SetMaxScreenMonsterCount",
              [](int32_t count) { Settings::GetInstance().maxScreenMonsterCount = count; });
}

// Others don't see these pieces either, so the server hears of them.
bool IsTold(const HideSetting& setting) {
  constexpr std::string_view Told[] = {"SetHideMyManteau", "SetHideMyWing", "SetHideMyGuard",
                                       "SetHideAllPeopelWing", "SetHideAllPeopelGuard"};
  return std::ranges::find(Told, setting.name) != std::end(Told);
}

void TellServer() {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (player && player->equipManager) player->equipManager->HideDataSynInfoToServer();
}

void AddHideSettings(FacadeRows& rows) {
  for (const HideSetting& setting : HideSetting::All()) {
    rows.Method(setting.name, [&setting, isTold = IsTold(setting)](int32_t mode) {
      setting.Set(mode);
      if (isTold) TellServer();
    });
  }
  rows.Method("SetHideMonster",
              [](int32_t mode, int32_t notHideBoss) { HideSetting::SetHideMonster(mode, notHideBoss != 0); });
}

void AddCounters(FacadeRows& rows) {
  rows.Method("GetFps", [] { return FPSUtil::Shared().fps; })
      .Method("GetAverageFps", [] { return FPSUtil::Shared().averageFps; })
      .Method("GetLowFps", [] { return FPSUtil::Shared().lowFps; })
      .Method("SetLowFps", [](bool flag) { FPSUtil::Shared().lowFps = flag; })
      .Method("SetPauseFps", &FPSUtil::SetPauseState)
      .Method("InitPauseFps", &FPSUtil::InitPauseState)
      .Method("GetTargetFrameRate", [] { return Display::Instance().targetFrameRate; })
      .Method("SetTargetFrameRate",
              [](int32_t frameRate) { Display::Instance().targetFrameRate = frameRate; })
      .Method("SetDamageHandlerRunning",
              [](bool isRunning) { PerformaceDamageHandler::Shared().isRunning = isRunning; })
      .Method("OnAddTimerData", &TimerHeap::OnAddTimerData)
      .Method("OnDelTimerData", &TimerHeap::OnDelTimerData);
}
}  // namespace

void AddSettings(FacadeRows& rows) {
  AddAudio(rows);
  AddQuality(rows);
  AddHideSettings(rows);
  AddCounters(rows);
}
}  // namespace lua_api
