#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "platform/core/event.h"
#include "platform/scene/component.h"

namespace platform {
class AudioSource;
class Request;

// Plays a video file, in real time, also at time scale 0. It shows nothing: the file is a JSON record of its
// length in seconds, {"length": 12.5}.
//
// Disabled or inactive it stops, and does not go on by itself.
class VideoPlayer final : public Component {
 public:
  // Stops, and reads the file at `url`. `prepared` or `error` follows in a later frame, even if the player is
  // stopped or disabled meanwhile, but not if it is told to prepare again.
  void Prepare();
  // From the start. Raises if it is not prepared, or does not run.
  void Play();
  void Stop() { isPlaying = false; }
  bool IsPlaying() const { return isPlaying && IsRunning(); }

  Event<> prepared;
  Event<> loopPoint;  // at each end, also of a video that does not loop; at most once a frame
  Event<std::string_view /*text*/> error;

  std::string url;  // a path, or a file URL
  bool loops = false;
  bool waitsForFirstFrame = true;  // only kept
  Ref<AudioSource> audioSource;    // for the one track that it has

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  void OnRead(double seconds);
  void OnFailed(std::string_view text) { error.Raise(text); }
  void Advance();

  std::shared_ptr<Request> preparation;
  double length = 0;  // in seconds; 0 until it is prepared
  double startedAt = 0;
  bool isPlaying = false;
};
}  // namespace platform
