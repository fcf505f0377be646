#include "audio/audio_manager.h"

#include "act/actor/act_actor.h"
#include "audio/bg_music_manager.h"
#include "audio/sound_manager.h"
#include "engine/core/world/vorn_world.h"

using namespace platform;

namespace {
void ForAllCreatures(void (ACTSoundController::*change)()) {
  for (const Ref<Entity>& entity : VornWorld::Entities().GetAll()) {
    const Ref<ACTActor> model = ACTActor::Of(*entity);
    if (model && model->soundController) (*model->soundController.*change)();
  }
}
}  // namespace

void AudioManager::SetRootGameObject(SceneObject& root) {
  BgMusicManager::GetInstance().SetRootGameObject(root);
  SoundManager::GetInstance().SetRootGameObject(root);
  audioListener = root.GetOrAdd<AudioListener>();
}

void AudioManager::SetAudioListener(bool enabled) {
  SetAudioListenerEx(enabled && !ACTActor::Of(VornWorld::Player().Get()));
}

void AudioManager::SetAudioListenerEx(bool enabled) {
  if (audioListener) audioListener->SetEnabled(enabled);
}

void AudioManager::TempCloseVolume(bool includeBGMusic) {
  if (includeBGMusic) BgMusicManager::GetInstance().SetAudioSourceActive(false);
  SoundManager::GetInstance().TempCloseVolume();
  ForAllCreatures(&ACTSoundController::TempCloseVolume);
  isTempLoseVolume = true;
}

void AudioManager::ResetTempVolume(bool includeBGMusic) {
  if (includeBGMusic) BgMusicManager::GetInstance().SetAudioSourceActive(true);
  SoundManager::GetInstance().ResetTempVolume();
  ForAllCreatures(&ACTSoundController::ResetTempVolume);
  isTempLoseVolume = false;
}
