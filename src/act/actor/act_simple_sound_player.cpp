#include "act/actor/act_simple_sound_player.h"

#include <fmt/format.h>

#include "act/system/act_logger.h"
#include "act/system/act_system_driver.h"
#include "foundation/files/io_utils.h"
#include "foundation/text/text_utils.h"
#include "platform/scene/built_in.h"

using namespace platform;

namespace {
std::string BuiltInName(std::string_view path) {
  const std::string name = foundation::ReplaceAll(path, "Assets/Resources/", "");
  return name.substr(0, name.rfind('/') + 1) + IOUtils::GetFileNameWithoutExtention(name);
}
}  // namespace

void ACTSimpleSoundPlayer::Play(AudioSource& source, std::string_view path, float /*volume*/, bool loop) {
  const std::string name = BuiltInName(path);
  const Ref<AudioClip> clip = BuiltIn::Sound(name);
  if (!clip) return ACTLogger::Error("AudioClip not found:" + name);
  const Ref<ACTSystemDriver> driver = ACTSystemDriver::GetInstance();
  source.clip = clip;
  source.SetVolume(driver ? driver->soundVolume : 1);
  source.SetLoops(loop);
  source.Play();
}
