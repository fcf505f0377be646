#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

#include "loader/video/video_playback.h"
#include "platform/core/singleton.h"

// Plays the videos of the table, full screen and with a button that skips them.
class VideoManager final : public platform::Object {
 public:
  static VideoManager& Instance() { return platform::Singleton<VideoManager>(); }

  // Loads the screen and, on a phone, copies the videos out of the package, where no player reads them.
  // `callback` runs once, when all that is done, also if some of it has failed.
  void Init(platform::Action<> callback);

  // By its id in the table, or by its path there. `loader::VideoPlayback` has the rules. Raises while there
  // is no screen.
  void Play(int32_t id, bool loop, platform::Action<> endCallback);
  void Play(std::string_view path, bool loop, platform::Action<> endCallback);
  void Stop();

 private:
  void SetUpScreen(platform::Ref<platform::SceneObject> screen);

  std::unique_ptr<loader::VideoPlayback> playback;
};
