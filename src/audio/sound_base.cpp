#include "audio/sound_base.h"

#include <limits>
#include <utility>

#include "act/system/act_system_driver.h"
#include "audio/bg_music_manager.h"
#include "config/lookups/media_lookups.h"
#include "platform/core/clock.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
constexpr int32_t LastPlainSound = 20'000;  // voices have the ids above
constexpr float HundredthsPerWhole = 100;
}  // namespace

bool SoundBase::CanUse() {
  if (isLoading || Clock::RealTime() < endsAt || !source) return false;
  Reset();
  return true;
}

bool SoundBase::JudgePriority(int32_t target) const {
  return source && (!source->IsPlaying() || priority < target);
}

void SoundBase::Play(const Row& row, bool loop) {
  ObjectPool& pool = ObjectPool::Instance();
  const std::string path = pool.GetResMapping(row->__path);
  auto take = [this, row, path, loop, number = resetCount](Ref<AudioClip> clip) {
    Held arrived(path, ObjectPool::Instance());
    if (number != resetCount) return;
    isLoading = false;
    if (!clip || !source) return;
    Begin(*row, clip, loop);
    reference = std::move(arrived);
  };
  isLoading = true;
  pool.GetAudioClip(path, AssetAnswer<AudioClip>::Of(Ref<const Object>(this), std::move(take)));
}

void SoundBase::Begin(const GameData::sound& row, Ref<AudioClip> clip, bool loop) {
  const float pitch = row.__pitch == 0 ? 1 : static_cast<float>(row.__pitch) / HundredthsPerWhole;
  priority = row.__priority;
  mutedVolume.reset();
  source->clip = clip;
  source->SetLoops(loop);
  source->SetVolume(ACTSystemDriver::GetInstance()->soundVolume * sound_helper::Volume(row.__id));
  source->SetPitch(pitch);
  source->Play();
  endsAt = loop ? std::numeric_limits<double>::infinity() : Clock::RealTime() + clip->length / pitch;
  if (row.__id > LastPlainSound) voice = BgMusicManager::GetInstance().OnBeginPlaySound(clip->length);
}

void SoundBase::Stop() {
  BgMusicManager::GetInstance().OnStopPlaySound(voice);
  Reset();
}

void SoundBase::Reset() {
  ++resetCount;
  isLoading = false;
  endsAt = 0;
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
