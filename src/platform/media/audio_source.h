#pragma once

#include "platform/media/video_player.h"

namespace platform {
// A place in the scene that sound comes from. So far it only gives the track of a video.
class AudioSource final : public Component {
 public:
  bool IsPlaying() const { return IsRunning() && video && video->IsPlaying(); }

 private:
  friend class VideoPlayer;

  Ref<const VideoPlayer> video;  // the last one that began to play its track here
};
}  // namespace platform
