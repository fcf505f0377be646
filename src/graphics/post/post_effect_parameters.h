#pragma once

#include <cstdint>

#include "platform/math/color.h"

// What a post effect begins or ends with.
struct DofParameter {
  float FocalDistance = 0.1f;
  float OffsetDistance = 0.1f;
  int32_t DepthLevel = 5;
};

struct GodRayParameter {
  platform::Color SunColor = platform::Color::White;
  float Density = 0.167f;
  float Decay = 0.982f;
  float Exposure = 1.01f;
  float Alpha = 0.5f;
};

struct HdrBloomParameter {
  float Drak = 0.2f;
  float Alpha = 0.5f;
  float Brightness = 0.5f;
  float Gloss = 10;
  platform::Color BlurColor = platform::Color::White;
};

struct RadiaBlurParameter {
  float SamplerDist = 0.17f;
  float SamplerStrength = 2.09f;
};

// A colour over the whole screen. Only `Alpha` tells how solid it is.
struct ScreenWhiteParameter {
  platform::Color Color = platform::Color::White;
  float Alpha = 0;
};

// A blur that grows towards the edges of the screen.
struct RadialBlur {
  float darkness = 0;
  float strength = 0.1f;
  float sharpness = 40;
  float vignetteSize = 1;

  using Parts = platform::PartList<&RadialBlur::darkness, &RadialBlur::strength, &RadialBlur::sharpness,
                                   &RadialBlur::vignetteSize>;
};

// The air of the scene. The distances are metres from the camera.
struct ScreenFogParameter {
  platform::Color color;
  float start;
  float end;
};
