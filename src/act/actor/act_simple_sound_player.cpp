#include "act/actor/act_simple_sound_player.h"

#include "act/system/act_logger.h"
#include "act/system/act_simple_loader.h"
#include "act/system/act_system_driver.h"
#include "platform/scene/built_in.h"

using namespace platform;

void ACTSimpleSoundPlayer::Play(AudioSource& source, std::string_view path, float /*volume*/, bool loop) {
  const std::string name = ACTSimpleLoader::GetResourcePath(path);
  const Ref<AudioClip> clip = BuiltIn::Sound(name);
  if (!clip) return ACTLogger::Error("AudioClip not found:" + name);
  const Ref<ACTSystemDriver> driver = ACTSystemDriver::GetInstance();
  source.clip = clip;
  source.SetVolume(driver ? driver->soundVolume : 1);
  source.SetLoops(loop);
  source.Play();
}
