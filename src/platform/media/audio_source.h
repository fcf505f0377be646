#pragma once

#include <algorithm>

#include "platform/media/audio_clip.h"
#include "platform/media/video_player.h"

namespace platform {
// How a sound grows faint with the distance.
enum class RollOff { Logarithmic, Linear, Custom };

// A place in the scene that sound comes from: one clip at a time, or the track of a video. It plays in real
// time, also at time scale 0.
//
// Disabled or inactive it stops. On return a clip that was looping starts again.
class AudioSource final : public Component {
 public:
  // The clip from its start, in place of what it played. Without a clip, disabled or inactive, it only stops.
  void Play();
  void Stop();
  bool IsPlaying() const;

  double GetPosition() const;                       // seconds into the clip that plays; 0 without one
  int GetStartCount() const { return startCount; }  // how often a clip began, also by itself

  float GetVolume() const { return volume; }
  // From 0 to 1; what is no number is silence.
  void SetVolume(float value) { volume = value > 0 ? std::min(value, 1.0f) : 0; }
  // The speed. At 0 the clip stands still, and is not over; below, it runs backwards.
  float GetPitch() const { return pitch; }
  void SetPitch(float value);
  bool Loops() const { return loops; }
  void SetLoops(bool on);

  Ref<AudioClip> clip;  // for the next `Play`
  bool playsOnActivation = false;

  // These are only kept, as the volume is.
  float spatialBlend = 0;  // from 0, heard everywhere alike, to 1
  RollOff rollOff = RollOff::Logarithmic;
  float maximumDistance = 500;

 private:
  friend class VideoPlayer;

  void OnEnabled() override;
  void OnDisabled() override;

  void PlayTrack(const VideoPlayer& player);
  bool IsClipOn() const;
  double Reach() const;
  void NotePosition();

  Ref<const VideoPlayer> video;  // the last one that began to play its track here
  Ref<AudioClip> current;        // a looping one stays while the source is away
  double position = 0;           // where that was at the real time `notedAt`
  double notedAt = 0;
  int startCount = 0;
  float volume = 1;
  float pitch = 1;
  bool loops = false;
};
}  // namespace platform
