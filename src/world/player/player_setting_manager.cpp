#include "world/player/player_setting_manager.h"

#include <algorithm>

#include "act/system/act_system_driver.h"
#include "audio/audio_state.h"
#include "audio/bg_music_manager.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/entity_config.h"
#include "foundation/system/engine_prop_utils.h"
#include "graphics/post/post_effect_quality.h"
#include "graphics/quality/graphics_quality.h"
#include "graphics/quality/shader_quality.h"
#include "graphics/quality/shadow_manager.h"
#include "graphics/quality/water_quality.h"
#include "platform/core/display.h"
#include "scene/loading/scene_mgr.h"
#include "world/entity/all_creatures.h"
#include "world/entity/projection_manager.h"
#include "world/player/chosen_look.h"

namespace {
struct PictureQuality {
  void Apply() const {
    GraphicsQuality::SetQualityLevel(graphics);
    PostEffectQuality::SetQualityLevel(postEffects);
    WaterQuality::SetQualityLevel(water);
    ShaderQuality::SetQualityLevel(shaders);
    ACTSystemDriver::GetInstance()->CurVisualQuality = visuals;
  }

  GraphicsQuality::Quality graphics;
  PostEffectQuality::Quality postEffects;
  WaterQuality::Quality water;
  ShaderQuality::Quality shaders;
  int visuals;  // effects of characters: 0 is low, 2 high
};

struct QualityLevel {
  PictureQuality picture;
  int32_t screenHeight;  // pixels
  int frameRate;
  bool hidesAddedStatics;
};

constexpr PictureQuality Low = {GraphicsQuality::Quality::Low, PostEffectQuality::Quality::Low,
                                WaterQuality::Quality::Low, ShaderQuality::Quality::Low, 0};
constexpr PictureQuality Medium = {GraphicsQuality::Quality::Medium, PostEffectQuality::Quality::Medium,
                                   WaterQuality::Quality::Low, ShaderQuality::Quality::Medium, 2};
constexpr PictureQuality High = {GraphicsQuality::Quality::High, PostEffectQuality::Quality::High,
                                 WaterQuality::Quality::High, ShaderQuality::Quality::High, 2};

constexpr QualityLevel Levels[] = {{Low, 720, 24, true}, {Medium, 810, 30, false}, {High, 1080, 30, false}};
constexpr int32_t Highest = std::size(Levels) - 1;
constexpr QualityLevel HighestWithLittleMemory = {Medium, 1080, 30, false};

bool HasLittleMemory() {
  constexpr int32_t LittleMb = 1500;
  const EnginePropUtils& device = EnginePropUtils::Instance();
  return !device.IsEditor && device.SystemMemorySize <= LittleMb;
}
}  // namespace

// ---- Quality ----

void PlayerSettingManager::SetGameQuality(int32_t value) {
  constexpr int32_t LowChoice = 2;
  disableFx = value == LowChoice;
  ForEachCreature(&chosen_look::ShowEquipFx);
  globalQualityLevel = value >= 0 && value <= Highest ? Highest - value : 0;
  ResetCurQualityLevel();
}

void PlayerSettingManager::SetGameQualityDelta(int32_t delta) {
  qualityDelta = delta;
  ResetCurQualityLevel();
}

void PlayerSettingManager::ResetCurQualityLevel() {
  curQualityLevel = std::clamp(globalQualityLevel + std::clamp(qualityDelta, -Highest, Highest), 0, Highest);
  const bool isBeyondDevice = curQualityLevel == Highest && HasLittleMemory();
  const QualityLevel& level = isBeyondDevice ? HighestWithLittleMemory : Levels[curQualityLevel];
  level.picture.Apply();
  GraphicsQuality::SetScreenResolution(level.screenHeight);
  platform::Display::Instance().targetFrameRate = level.frameRate;
  SceneMgr::Instance().SetHideAddStaticPrefabs(level.hidesAddedStatics);
}

void PlayerSettingManager::SetUseLowQuality() { Low.Apply(); }

void PlayerSettingManager::SetRealTimeShadow(int32_t mode) {
  const bool isReal = mode == 1;
  ProjectionManager& spots = ProjectionManager::GetInstance();
  isReal ? spots.Stop() : spots.Run();
  ShadowManager::SetQualityLevel(isReal ? ShadowManager::Quality::High : ShadowManager::Quality::Low);
}

// ---- Sound ----

void PlayerSettingManager::SetSoundVolume(float value) {
  AudioState::Instance().uiVolume = AudioState::Instance().battleVolume = value;
  ACTSystemDriver::GetInstance()->soundVolume = value;
}

void PlayerSettingManager::TempCloseMusicAndSoundVolume() {
  tempMusicVolume = AudioState::Instance().bgMusicVolume;
  tempSoundVolume = AudioState::Instance().battleVolume;
  BgMusicManager::GetInstance().SetMusicVolume(0);
  SetSoundVolume(0);
}

void PlayerSettingManager::ResetMusicAndSoundVolume() {
  BgMusicManager::GetInstance().SetMusicVolume(tempMusicVolume);
  SetSoundVolume(tempSoundVolume);
}

// ---- Crowds ----

// Whoever is among them is shown, even while other players are hidden. What belongs to him isn't.
void PlayerSettingManager::SetMaxScreenPlayerCount(int32_t count) {
  maxScreenPlayerCount = count;
  int32_t others = 0;
  ForEachCreature([&](EntityCreature& creature) {
    if (creature.entityType != EntityConfig::Instance().ENTITY_TYPE_NAME_AVATAR) return;
    creature.crowd.SetIsHideEntity(++others > maxScreenPlayerCount);  // a script may have changed it
    creature.SetActorVisible(!creature.crowd.isHideEntity());
    chosen_look::ShowPetOf(creature);
    chosen_look::ShowFabaoOf(creature);
  });
}

float PlayerSettingManager::battleDistanceLimit() const { return global_params_helper::distance_limit(); }
