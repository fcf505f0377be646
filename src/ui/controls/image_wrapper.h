#pragma once

#include <string>

#include "platform/core/singleton.h"
#include "platform/ui/image.h"
#include "ui/controls/control_hooks.h"

// The image of the game's layouts.
class ImageWrapper : public platform::Image {
 public:
  static inline ui::AssetHook GetSprite{"ImageWrapper.GetSprite", ui::WhenUnset::StaySilent};
  static inline ui::AssetHook GetMaterial{"ImageWrapper.GetMaterial", ui::WhenUnset::StaySilent};

  // Start-up fills them in.
  struct ShaderNames {
    static ShaderNames& Instance() { return platform::Singleton<ShaderNames>(); }

    std::string OUTLINE;     // the shader of the outlined material
    std::string _ShowArea;   // its float property
    std::string _AlphaTex;   // the texture property of a split alpha channel
    std::string IMAGEGREY;   // the shader of the gray material
    std::string _GreyAlpha;  // its float property
    std::string BLUR;        // the shader of the blur material
    std::string _Distance;   // its float property
    std::string _Color;      // its colour property
  };
};
