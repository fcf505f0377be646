#pragma once

#include "platform/scene/scene.h"

// The action system's place in the scene, and its settings.
class ACTSystemDriver final : public platform::Component {
 public:
  // Null before start-up.
  static platform::Ref<ACTSystemDriver> GetInstance() {
    const auto drivers = platform::Scenes::FindAll<ACTSystemDriver>();
    return drivers.empty() ? nullptr : drivers[0];
  }

  float soundVolume = 1;
};
