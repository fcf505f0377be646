/*
 * Enters the media types in the type registry under fixed names, each with its base, if it has
 * one, and its members.
 */
#include "platform/media/register_types.h"

#include "platform/media/audio_clip.h"
#include "platform/media/audio_listener.h"
#include "platform/media/audio_source.h"
#include "platform/script/binding.h"

namespace platform {
void RegisterMediaTypes(TypeRegistry& types) {
  types.Add<AudioClipDescription>("AudioClipDescription").Field("length", &AudioClipDescription::length);
  // The length has a getter alone, since the field is const and is set once from the description.
  types.Add<AudioClip, Asset>("AudioClip")
      .Handler("FromDescription", &AudioClip::FromDescription)
      .Property("length", [](const AudioClip& clip) { return clip.length; });
  types.Add<AudioListener, Component>("AudioListener");
  types.AddEnum<RollOff>(
      "RollOff",
      {{"Logarithmic", RollOff::Logarithmic}, {"Linear", RollOff::Linear}, {"Custom", RollOff::Custom}});
  // Volume, pitch and looping go through their setters. A volume of 3 thus becomes 1, and a new
  // pitch first notes the position, which a bare field would skip.
  types.Add<AudioSource, Component>("AudioSource")
      .Saved("clip", &AudioSource::clip)
      .Saved("volume", &AudioSource::GetVolume, &AudioSource::SetVolume)
      .Saved("pitch", &AudioSource::GetPitch, &AudioSource::SetPitch)
      .Saved("loops", &AudioSource::Loops, &AudioSource::SetLoops)
      .Saved("playsOnActivation", &AudioSource::playsOnActivation)
      .Saved("spatialBlend", &AudioSource::spatialBlend)
      .Saved("rollOff", &AudioSource::rollOff)
      .Saved("maximumDistance", &AudioSource::maximumDistance);
  // `length` and `isPlaying` are left out, as they mean something only after `Prepare` and `Play`.
  types.Add<VideoPlayer, Component>("VideoPlayer")
      .Saved("url", &VideoPlayer::url)
      .Saved("loops", &VideoPlayer::loops)
      .Saved("waitsForFirstFrame", &VideoPlayer::waitsForFirstFrame)
      .Saved("audioSource", &VideoPlayer::audioSource);
}
}  // namespace platform
