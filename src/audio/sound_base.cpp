#include "audio/sound_base.h"

#include <utility>

#include "act/system/act_system_driver.h"
#include "audio/bg_music_manager.h"
#include "config/lookups/media_lookups.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
constexpr int32_t LastPlainSound = 20'000;  // voices have the ids above
constexpr float HundredthsPerWhole = 100;
}  // namespace

bool SoundBase::CanUse() {
  if (!source || isLoading || source->IsPlaying()) return false;
  Reset();
  return true;
}

bool SoundBase::JudgePriority(int32_t target) const {
  return source && (!source->IsPlaying() || priority < target);
}

void SoundBase::Play(int32_t soundID, const std::string& path, bool loop) {
  const auto take = [this, soundID, path, loop, number = resetCount](Ref<AudioClip> clip) {
    Held arrived(path, ObjectPool::Instance());
    if (number != resetCount) return;
    isLoading = false;
    if (!clip || !source) return;
    Begin(soundID, clip, loop);
    reference = std::move(arrived);
  };
  isLoading = true;
  ObjectPool::Instance().GetAudioClip(path, AssetAnswer<AudioClip>::Of(Ref<const Object>(this), take));
}

void SoundBase::Begin(int32_t soundID, Ref<AudioClip> clip, bool loop) {
  const int32_t pitch = sound_helper::Pitch(soundID);
  priority = sound_helper::Priority(soundID);
  mutedVolume.reset();
  source->clip = clip;
  source->SetLoops(loop);
  source->SetVolume(ACTSystemDriver::GetInstance()->soundVolume * sound_helper::Volume(soundID));
  source->SetPitch(pitch == 0 ? 1 : static_cast<float>(pitch) / HundredthsPerWhole);
  source->Play();
  if (soundID > LastPlainSound) voice = BgMusicManager::GetInstance().OnBeginPlaySound(clip->length);
}

void SoundBase::Stop() {
  BgMusicManager::GetInstance().OnStopPlaySound(voice);
  Reset();
}

void SoundBase::Reset() {
  ++resetCount;
  isLoading = false;
  if (source) {
    source->Stop();
    source->clip = nullptr;
  }
  reference = {};
}

void SoundBase::TempCloseVolume() {
  if (!source || mutedVolume) return;
  mutedVolume = source->GetVolume();
  source->SetVolume(0);
}

void SoundBase::ResetTempVolume() {
  if (source && mutedVolume) source->SetVolume(*mutedVolume);
  mutedVolume.reset();
}
