#pragma once

#include <cstdint>
#include <string_view>

#include "platform/scene/scene_object.h"

namespace platform {
class VideoPlayer;
}  // namespace platform

namespace loader {
// Plays videos on a screen that is shown only meanwhile, with a button that skips them.
class VideoPlayback final : public platform::Object {
 public:
  // The screen must be hidden. `player` names its child with the player and the source of the sound. Raises
  // if a part is missing.
  VideoPlayback(platform::SceneObject& screen, std::string_view player);

  // Whatever plays ends first. `ended` runs once: after the last frame, or when the video is skipped, stopped
  // or replaced. One that loops has no last frame, and one that the player refuses waits to be skipped.
  void Play(std::string_view url, bool loops, platform::Action<> ended);
  void Stop();

  const platform::Ref<platform::SceneObject> screen;
  const platform::Ref<platform::SceneObject> overlay;
  const platform::Ref<platform::SceneObject> skipButton;

 private:
  void OnReady();
  void OnError(std::string_view message);
  void OnLoopPointReached();

  const platform::Ref<platform::VideoPlayer> player;
  bool isPlaying = false;
  uint32_t endTimer = 0;
  platform::Action<> ended;
};
}  // namespace loader
