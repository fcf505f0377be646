#pragma once

#include "platform/core/singleton.h"
#include "platform/math/vector.h"

// The size of the screen as last measured, in pixels.
struct ScreenUtils {
  static constexpr platform::Vector2 Panel{1280, 720};  // of the UI, in its own units

  static ScreenUtils& Instance() { return platform::Singleton<ScreenUtils>(); }
  static platform::Vector2 GetSize() {
    const auto [width, height] = Instance();
    return {static_cast<float>(width), static_cast<float>(height)};
  }

  int ScreenWidth = 1280;
  int ScreenHeight = 720;
};
