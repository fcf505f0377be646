#include "audio/sound_manager.h"

#include <algorithm>
#include <string>

#include "act/system/act_system_driver.h"
#include "config/lookups/media_lookups.h"
#include "foundation/text/a10001.h"
#include "resource/pool/object_pool.h"

using namespace platform;

namespace {
constexpr uint32_t PlaysNothing = 0;

struct SoundNames : foundation::Names<SoundNames> {
  const std::string slot = Text(11030);
};
}  // namespace

void SoundManager::SetRootGameObject(SceneObject& root) {
  if (!slot) slot = SceneObject::Create(SoundNames::Instance().slot, root);
}

uint32_t SoundManager::PlaySound(int32_t soundID, bool loop) {
  if (!slot || ACTSystemDriver::GetInstance()->soundVolume == 0) return PlaysNothing;
  const SoundBase::Row row = sound_helper::GetSoundData(soundID);
  if (!row || row->__path.IsEmpty()) return PlaysNothing;
  SoundBase& sound = GetSound(soundID);
  if (!sound.JudgePriority(row->__priority)) return PlaysNothing;
  sound.Play(row, loop);
  return sound.id;
}

SoundBase& SoundManager::GetSound(int32_t soundID) {
  if (soundID < 0) {
    if (!appointSound) appointSound = MakeSound();
    return *appointSound;
  }
  const auto free = std::ranges::find_if(sounds, [](const OwnedSound& sound) { return sound->CanUse(); });
  return free != sounds.end() ? **free : *sounds.emplace_back(MakeSound());
}

SoundManager::OwnedSound SoundManager::MakeSound() {
  return std::make_unique<SoundBase>(++lastId, *slot->Add<AudioSource>());
}

bool SoundManager::StopSound(uint32_t playId) {
  const auto getId = [](const OwnedSound& known) { return known->id; };
  const auto sound = std::ranges::lower_bound(sounds, playId, {}, getId);
  if (sound == sounds.end() || (*sound)->id != playId) return false;
  (*sound)->Stop();
  return true;
}

void SoundManager::ResetAllSound() {
  for (const OwnedSound& sound : sounds) sound->Reset();
}

void SoundManager::PreloadClips(std::span<const int32_t> soundIDs) {
  ObjectPool::Paths paths;
  for (const int32_t id : soundIDs) paths.push_back(sound_helper::Path(id));
  ObjectPool& pool = ObjectPool::Instance();
  pool.PreloadAsset(pool.GetResMappings(paths), {});
}

void SoundManager::TempCloseVolume() {
  for (const OwnedSound& sound : sounds) sound->TempCloseVolume();
  if (appointSound) appointSound->TempCloseVolume();
}

void SoundManager::ResetTempVolume() {
  for (const OwnedSound& sound : sounds) sound->ResetTempVolume();
  if (appointSound) appointSound->ResetTempVolume();
}
