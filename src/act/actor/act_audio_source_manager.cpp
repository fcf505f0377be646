#include "act/actor/act_audio_source_manager.h"

#include "act/system/act_system_driver.h"

using namespace platform;

ACTAudioSourceManager::ACTAudioSourceManager(SceneObject& model, size_t maxAudioSourceCount) : model(model) {
  Attacks().most = maxAudioSourceCount;
}

ACTAudioSourceManager::Source ACTAudioSourceManager::GetAudioSource(ACTAudioSourceType type) {
  const auto number = static_cast<size_t>(type);
  if (number >= channels.size()) return nullptr;
  auto& [sources, next, most] = channels[number];
  while (sources.size() <= next) sources.push_back(AddComponent());
  Source& source = sources[next];
  if (!source) source = AddComponent();
  next = (next + 1) % most;
  return source;
}

ACTAudioSourceManager::Source ACTAudioSourceManager::AddComponent() const {
  constexpr float Earshot = 15;  // metres
  const Source source = model.Add<AudioSource>();
  source->spatialBlend = 1;
  source->rollOff = RollOff::Custom;
  source->maximumDistance = Earshot;
  return source;
}

void ACTAudioSourceManager::ResetTempVolume() { SetFightVolume(ACTSystemDriver::GetInstance()->soundVolume); }

void ACTAudioSourceManager::SetFightVolume(float volume) {
  using enum ACTAudioSourceType;
  for (const ACTAudioSourceType type : {AttackSound, AttackVoice, BehitSound}) {
    for (const Source& source : channels[static_cast<size_t>(type)].sources) {
      if (source) source->SetVolume(volume);
    }
  }
}
