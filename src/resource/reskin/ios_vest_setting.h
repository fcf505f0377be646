#pragma once

#include <cstdint>
#include <string>

#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"
#include "platform/math/color.h"
#include "platform/render/texture.h"

namespace platform {
class Material;
class Terrain;
}  // namespace platform

// How a reskinned build shows all materials of a shader.
struct IOSVestShaderData {
  platform::Color color;
  bool poly = false;  // with a plain texture

  bool operator==(const IOSVestShaderData&) const = default;
};

// What a reskinned build changes of its assets.
class IOSVestSetting {
 public:
  static IOSVestSetting& Instance() { return platform::Singleton<IOSVestSetting>(); }

  static constexpr int32_t HiddenInInspector = 2;  // the hide flag of sprites with a picture of their own

  // Hear of each material that is made of its description, and of each terrain that gets its grounds late.
  // They change nothing in a plain build.
  void OnCreateMaterial(platform::Material& material) const {
    if (ForIOSVest) DoModifyMaterialColor(material);
  }
  void OnCreateTerrain(platform::Terrain& terrain) const {
    if (ForIOSVest) Repaint(terrain);
  }

  bool ForIOSVest = false;  // this is such a build
  platform::Color VestColorDefault{0, 0, 1};
  // By the name of the shader, without its folders and extension.
  platform::OrderedMap<std::string, IOSVestShaderData> VestColorMap;
  // For each sprite with a picture of its own: the atlas that it belongs to, as a physical path.
  platform::OrderedMap<std::string, std::string> SingleSpriteNames;

 private:
  void DoModifyMaterialColor(platform::Material& material) const;
  void Repaint(platform::Terrain& terrain) const;
};
