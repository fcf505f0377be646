#pragma once

#include <memory>
#include <vector>

#include "engine/core/update/game_tween.h"

// Holds the fades, and steps each once a frame until it ends. Main thread only.
class GameTweenUtils final : public platform::Object {
 public:
  // The first call raises unless the driver is there.
  static GameTweenUtils& instance();
  GameTweenUtils();

  // The arguments are those of `GameTween`. A fade cannot be cancelled; it ends with its object.
  void AddTween(platform::SceneObject& object, float target, float delaySeconds, float seconds,
                platform::Color color, GameTweenType type);

 private:
  void Step();

  std::vector<std::unique_ptr<GameTween>> tweens;
};
