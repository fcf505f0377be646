#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "loader/video/video_playback.h"

// The start-up video, over the loading screen. The loader goes on meanwhile.
class VideoMgr {
 public:
  static VideoMgr& Instance();

  // Plays the start-up video, which on a phone is first copied out of the package. `callback` runs once, when
  // the video is over, or when there is none to play.
  void Init(platform::Action<> callback);
  // `VideoPlayback` has the rules. The loading bar is hidden meanwhile.
  void Play(std::string_view path, bool loop, platform::Action<> endCallback);
  void Stop();

 private:
  void SetUpScreen();
  void DelaySkippingOnFirstShow() const;
  platform::Routine<> ExportAndPlay(std::string url, std::string path, platform::Action<> callback);
  void PlayPV(platform::Action<> callback);

  std::unique_ptr<loader::VideoPlayback> playback;
};
