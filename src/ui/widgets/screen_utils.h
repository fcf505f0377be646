#pragma once

#include "platform/core/singleton.h"

// The size of the screen as last measured, in pixels.
struct ScreenUtils {
  static ScreenUtils& Instance() { return platform::Singleton<ScreenUtils>(); }

  int ScreenWidth = 1280;
  int ScreenHeight = 720;
};
