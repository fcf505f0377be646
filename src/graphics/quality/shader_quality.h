#pragma once

#include <string_view>

#include "graphics/quality/quality_level.h"

// Which variants of the shaders are drawn, and up to which detail.
class ShaderQuality final : public graphics::SharedQuality<ShaderQuality, graphics::ThreeLevels> {
 public:
  static void EnableShaderKeyword(std::string_view keyword);
  static void DisableShaderKeyword(std::string_view keyword);

 private:
  friend SharedQuality;
  static void OnChangeQualityLevel();
};
