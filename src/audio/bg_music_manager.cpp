#include "audio/bg_music_manager.h"

#include <algorithm>
#include <string>

#include "audio/audio_state.h"
#include "audio/bg_music_event.h"
#include "config/lookups/media_lookups.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/time/timer_heap.h"

using namespace platform;

namespace {
constexpr int32_t NoMusic = 0;
constexpr float ShareBesideVoices = 0.5f;
constexpr float LongestVoice = 3600;  // seconds
constexpr uint32_t MillisecondsPerSecond = 1000;

struct MusicNames : foundation::Names<MusicNames> {
  const std::string slot = Text(11033);
  const std::string update = Text(11034);
};
}  // namespace

BgMusicManager::BgMusicManager() {
  VornWorld::RegisterUpdate(MusicNames::Instance().update, Action<>::Of<&BgMusicManager::Update>(this));
  EventDispatcher::AddEventListener<&BgMusicManager::OnChangeMusicVolume>(
      BgMusicEvent::Instance().CHANGE_MUSIC_VOLUME, this);
}

void BgMusicManager::SetRootGameObject(SceneObject& root) {
  if (!slot) slot = SceneObject::Create(MusicNames::Instance().slot, root);
}

BgMusicInfo& BgMusicManager::GetAudioSource(ChannelNumber number) {
  const auto known = channels.find(number);
  if (known != channels.end()) return known->second;
  return channels.try_emplace(number, *slot->Add<AudioSource>(), GetShare()).first->second;
}

void BgMusicManager::PlayBgMusic(int32_t musicID, bool fadeOut, bool fadeIn) {
  const Row row = musicID == NoMusic ? nullptr : music_helper::GetInstance().GetBgMusicByMusicID(musicID);
  if (!slot) return LoggerHelper::Info("[MainCityMusic:PlayAreaTriggerMusic]=>music == null");
  GetAudioSource({}).Play(row, fadeOut, fadeIn);
}

void BgMusicManager::PlayBgMusic(const Row& row, const Action<BgMusicInfo&>& callBack, bool isLightMusic) {
  if (!slot || !row) return;
  BgMusicInfo& channel = GetAudioSource(isLightMusic ? ChannelNumber() : row->__audioNum);
  callBack(channel);
  channel.Play(row, false, false);
}

void BgMusicManager::StopAllBgMusic() {
  for (auto& [number, channel] : channels) channel.Stop();
}

void BgMusicManager::SetMusicVolume(float level) {
  AudioState::Instance().bgMusicVolume = level;
  EventDispatcher::TriggerEvent(BgMusicEvent::Instance().CHANGE_MUSIC_VOLUME, level);
}

void BgMusicManager::OnChangeMusicVolume(float level) {
  for (auto& [number, channel] : channels) channel.SetLevel(level);
}

void BgMusicManager::SetAudioSourceActive(bool active) {
  if (slot) slot->SetActive(active);
}

void BgMusicManager::Update() {
  for (auto& [number, channel] : channels) channel.Step(EnginePropUtils::Instance().deltaTime);
}

// ---- Voices ----

// The music comes back after the whole seconds.
uint32_t BgMusicManager::OnBeginPlaySound(float seconds) {
  const auto wholeSeconds = static_cast<uint32_t>(std::min(seconds, LongestVoice));
  voices.insert(++lastVoice);
  TimerHeap::AddTimer(wholeSeconds * MillisecondsPerSecond, 0,
                      Action<uint32_t>::Of<&BgMusicManager::OnStopPlaySound>(this), lastVoice);
  SetShares();
  return lastVoice;
}

void BgMusicManager::OnStopPlaySound(uint32_t voice) {
  if (voices.erase(voice)) SetShares();
}

float BgMusicManager::GetShare() const { return voices.empty() ? 1 : ShareBesideVoices; }

void BgMusicManager::SetShares() {
  for (auto& [number, channel] : channels) channel.SetShare(GetShare());
}
