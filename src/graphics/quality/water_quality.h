#pragma once

#include "graphics/quality/quality_level.h"
#include "platform/scene/component.h"

namespace graphics {
enum class WaterLevels : int32_t { High, Low };
}

// Whether water sees how deep it is. For that the main camera makes a texture of depths.
class WaterQuality final : public graphics::SharedQuality<WaterQuality, graphics::WaterLevels> {
 private:
  friend SharedQuality;
  static void OnChangeQualityLevel();
};

// Lies on each surface of water. The texture goes with the last one.
class Water final : public platform::Component {
 public:
  // Tells the main camera the present level.
  void OnChangeQualityLevel() const;

 private:
  void OnEnabled() override { OnChangeQualityLevel(); }
  void OnDestroyed() override;
};
