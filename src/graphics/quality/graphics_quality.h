#pragma once

#include <cstdint>

#include "graphics/quality/quality_level.h"

namespace graphics {
enum class GraphicsLevels : int32_t { Unmeasured = -1, High, Medium, Low, Lowest };
}

// How fine a picture the device can afford, and at which resolution. The chosen level is only kept here.
class GraphicsQuality final : public graphics::SharedQuality<GraphicsQuality, graphics::GraphicsLevels> {
 public:
  // Lowers a very fine screen, and reads the stored level.
  static void Init();

  // What the benchmark found, once for each installation.
  static Quality AutoQualityLevel();
  static bool DoesNeedBenchmark() { return AutoQualityLevel() == Quality::Unmeasured; }
  // Stores the level at once. Raises if that fails, but the level holds for this run.
  static void SetAutoQualityLevelByFps(float fps);
  static void LoadAutoQualityLevel();

  // Sets the height in pixels, from 640 up. The screen keeps its own shape, and never gets finer than it is
  // by itself.
  static void SetScreenResolution(int32_t expectedHeight);
};
