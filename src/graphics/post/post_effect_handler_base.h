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

// A blur that grows towards the edges of the screen.
struct RadialBlur {
  float darkness = 0;
  float strength = 0.1f;
  float sharpness = 40;
  float vignetteSize = 1;
};

// The post effects of a camera. What is played goes from one state to the other in so many seconds of game
// time.
class PostEffectHandlerBase {
 public:
  using Camera = platform::Camera;

  virtual ~PostEffectHandlerBase() = default;

  // Null until one is installed, and then nothing plays.
  static std::unique_ptr<PostEffectHandlerBase>& Instance() {
    return platform::Singleton<std::unique_ptr<PostEffectHandlerBase>>();
  }

  // Once for each camera, before anything else.
  virtual void InitAll(Camera& camera) = 0;

  virtual void SetBloomEnabled(Camera& camera, bool enabled) = 0;
  virtual void SetBloomThreshold(Camera& camera, float threshold) = 0;
  virtual void SetBloomMaxBrightness(Camera& camera, float maxBrightness) = 0;
  virtual void SetBloomSoftKnee(Camera& camera, float softKnee) = 0;
  virtual void SetBloomRadius(Camera& camera, float radius) = 0;
  virtual void SetBloomIntensity(Camera& camera, float intensity) = 0;

  // A plain colour over the whole screen.
  virtual void SetScreenWhiteEnabled(Camera& camera, bool enabled) = 0;
  virtual void SetScreenWhiteColor(Camera& camera, platform::Color color) = 0;
  virtual void SetScreenWhiteAlpha(Camera& camera, float alpha) = 0;

  virtual void SetRadialBlurEnabled(Camera& camera, bool enabled) = 0;
  virtual bool GetRadialBlurEnabled(Camera& camera) = 0;
  virtual void SetRadialBlurDarkness(Camera& camera, float darkness) = 0;
  virtual void SetRadialBlurStrength(Camera& camera, float strength) = 0;
  virtual void SetRadialBlurSharpness(Camera& camera, float sharpness) = 0;
  virtual void SetRadialBlurVignetteSize(Camera& camera, float vignetteSize) = 0;

  virtual void PlayDOF(Camera& camera, const DofParameter& start, const DofParameter& end,
                       float duration) = 0;
  virtual void PlayGodRay(Camera& camera, const GodRayParameter& start, const GodRayParameter& end,
                          float duration) = 0;
  virtual void PlayHdrBloom(Camera& camera, const HdrBloomParameter& start, const HdrBloomParameter& end,
                            float duration) = 0;
  virtual void PlayRadialBlur(Camera& camera, const RadiaBlurParameter& start, const RadiaBlurParameter& end,
                              float duration) = 0;

  // `disableOnPlayFinish` switches the effect off at the end.
  virtual void PlayRadialBlur(Camera& camera, const RadialBlur& start, const RadialBlur& end, float duration,
                              const platform::Action<>& finish, bool disableOnPlayFinish) = 0;
  // Without a record it begins or ends as the screen is now.
  virtual void PlayScreenWhite(Camera& camera, const ScreenWhiteParameter* start,
                               const ScreenWhiteParameter* end, float duration,
                               const platform::Action<>& finish, bool disableOnPlayFinish) = 0;
  // In the colour that the screen has.
  virtual void PlayScreenWhite(Camera& camera, float startAlpha, float endAlpha, float duration,
                               const platform::Action<>& finish, bool disableOnPlayFinish) = 0;
};
