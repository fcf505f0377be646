#pragma once

#include <cstdint>
#include <memory>

#include "platform/core/delegate.h"
#include "platform/core/singleton.h"
#include "platform/math/color.h"
#include "platform/render/camera.h"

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

struct ScreenWhiteParameter {
  platform::Color Color = platform::Color::White;
  float Alpha = 0;
};

// Plays post effects on a camera: from one record to the other, in so many seconds of game time.
class PostEffectHandlerBase {
 public:
  using Camera = platform::Camera;

  virtual ~PostEffectHandlerBase() = default;

  // Null until one is installed, and then nothing plays.
  static std::unique_ptr<PostEffectHandlerBase>& Instance() {
    return platform::Singleton<std::unique_ptr<PostEffectHandlerBase>>();
  }

  virtual void PlayDOF(Camera& camera, const DofParameter& start, const DofParameter& end,
                       float duration) = 0;
  virtual void PlayGodRay(Camera& camera, const GodRayParameter& start, const GodRayParameter& end,
                          float duration) = 0;
  virtual void PlayHdrBloom(Camera& camera, const HdrBloomParameter& start, const HdrBloomParameter& end,
                            float duration) = 0;
  virtual void PlayRadialBlur(Camera& camera, const RadiaBlurParameter& start, const RadiaBlurParameter& end,
                              float duration) = 0;
  // Without a record it begins or ends as the screen is now.
  virtual void PlayScreenWhite(Camera& camera, const ScreenWhiteParameter* start,
                               const ScreenWhiteParameter* end, float duration,
                               const platform::Action<>& finish, bool disableOnPlayFinish) = 0;
};
