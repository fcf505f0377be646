#include "act/actor/act_sound_controller.h"

#include "act/actor/act_actor.h"
#include "act/system/act_math_utils.h"
#include "act/system/act_system_driver.h"

using namespace platform;

namespace {
constexpr size_t AttackSources = 5;

size_t AnyOf(size_t count) { return ACTMathUtils::Random(0, 1000) % count; }
// Even 0 per cent is drawn one time in a hundred.
bool IsDrawn(int32_t percent) { return ACTMathUtils::Random(0, 100) <= percent; }
}  // namespace

ACTSoundController::ACTSoundController(ACTActor& actor)
    : actor(actor), sources(actor.GetOwner(), AttackSources) {}

void ACTSoundController::PlayHitSoundFX(const ACTEventSoundFX& event) {
  PlayAny(event.HitSoundList, event.PlayRate,
          event.actsoundType == ACTSoundType::Roar ? Type::AttackVoice : Type::AttackSound);
}

void ACTSoundController::PlayBeHitSoundFX(const ACTEventBeHitSoundFX& event) {
  PlayAny(event.BeHitSoundList, event.PlayRate, Type::BehitSound);
}

template <class Sound>
void ACTSoundController::PlayAny(const std::vector<Sound>& sounds, float rate, Type type) {
  if (!sounds.empty() && ACTMathUtils::Random(0.0f, 1.0f) < rate)
    Play(sounds[AnyOf(sounds.size())].Clip_Name, type);
}

void ACTSoundController::PlaySelfBeHitSound() {
  const auto& data = actor.actorData;
  if (!data || data->BeHitSoundList.empty() || !IsDrawn(data->PlayRate)) return;
  const size_t count = data->BeHitSoundList.size();
  const bool isAny = data->PlaySoundType == ACTPlaySoundType::Random;
  const size_t index = isAny ? AnyOf(count) : nextCry % count;
  if (!isAny) nextCry = index + 1;
  Play(data->BeHitSoundList[index].Clip_Name, Type::BehitSelfSound);
}

void ACTSoundController::PlayBornSound() {
  if (actor.actorData && actor.actorData->bornSound)
    Play(actor.actorData->bornSound->Clip_Name, Type::BehitSelfSound);
}

void ACTSoundController::PlayDeadSound() {
  if (actor.actorData && actor.actorData->deadSound)
    Play(actor.actorData->deadSound->Clip_Name, Type::BehitSelfSound);
}

void ACTSoundController::PlayFootSound(ACTFootSoundType type) {
  const auto& data = actor.actorData;
  const auto ground = static_cast<size_t>(type);
  if (!data || ground >= data->FootSoundList.size() || !IsDrawn(data->FootPlayRate)) return;
  Play(data->FootSoundList[ground].Clip_Name, Type::FootSound);
}

void ACTSoundController::PlaySpeakSound(std::string_view path) { Play(path, Type::SpeakSound); }

void ACTSoundController::PlayClip(Ref<AudioClip> clip, float volume) {
  AudioSource& source = *sources.GetAudioSource(Type::AttackSound);
  source.clip = clip;
  source.SetVolume(volume);
  source.SetLoops(false);
  source.Play();
}

// Nothing is loaded while all sounds are off.
void ACTSoundController::Play(std::string_view path, Type type) {
  const ACTSystemDriver& driver = *ACTSystemDriver::GetInstance();
  if (path.empty() || driver.soundVolume == 0) return;
  driver.SoundPlayer->Play(*sources.GetAudioSource(type), path, driver.soundVolume, false);
}
