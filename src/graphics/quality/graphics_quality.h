#pragma once

#include <cstdint>

// How fine a picture the device can afford.
class GraphicsQuality {
 public:
  enum class Quality : int32_t { Unmeasured = -1, High, Medium, Low, Lowest };

  // Reads the stored level. Lowering the resolution is not built yet, and says so.
  static void Init();

  // What the benchmark found, once for each installation.
  static Quality AutoQualityLevel();
  static bool DoesNeedBenchmark() { return AutoQualityLevel() == Quality::Unmeasured; }
  // It is stored at once.
  static void SetAutoQualityLevelByFps(float fps);
};
