#pragma once

#include <cstdint>
#include <string>

#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"

namespace platform {
class Material;
}

// What a reskinned build changes of its assets.
class IOSVestSetting {
 public:
  static IOSVestSetting& Instance() { return platform::Singleton<IOSVestSetting>(); }

  static constexpr int32_t HiddenInInspector = 2;  // the hide flag of sprites with a picture of their own

  // Hears of each material that is rebuilt from its description.
  void OnCreateMaterial(platform::Material& material) const;

  bool ForIOSVest = false;  // this is such a build
  // For each sprite with a picture of its own: the atlas that it belongs to, as a physical path.
  platform::OrderedMap<std::string, std::string> SingleSpriteNames;
};
