#include "platform/media/register_types.h"

#include "platform/media/audio_clip.h"
#include "platform/media/audio_source.h"
#include "platform/script/binding.h"

namespace platform {
void RegisterMediaTypes(TypeRegistry& types) {
  types.Add<AudioClipDescription>("AudioClipDescription").Field("length", &AudioClipDescription::length);
  types.Add<AudioClip, Asset>("AudioClip")
      .Handler("FromDescription", &AudioClip::FromDescription)
      .Property("length", [](const AudioClip& clip) { return clip.length; });
  types.Add<AudioSource, Component>("AudioSource");
  types.Add<VideoPlayer, Component>("VideoPlayer")
      .Saved("url", &VideoPlayer::url)
      .Saved("loops", &VideoPlayer::loops)
      .Saved("waitsForFirstFrame", &VideoPlayer::waitsForFirstFrame)
      .Saved("audioSource", &VideoPlayer::audioSource);
}
}  // namespace platform
