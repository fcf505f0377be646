#pragma once

#include <memory>

#include "graphics/post/post_effect_parameters.h"
#include "platform/core/delegate.h"
#include "platform/core/singleton.h"
#include "platform/render/camera.h"

// The post effects of a camera. What is played goes from one state to the other in so many seconds of game
// time.
class PostEffectHandlerBase {
 public:
  using Camera = platform::Camera;
  using Finish = platform::Action<>;

  virtual ~PostEffectHandlerBase() = default;

  // Null until a handler is installed.
  static std::unique_ptr<PostEffectHandlerBase>& Instance() {
    return platform::Singleton<std::unique_ptr<PostEffectHandlerBase>>();
  }
  // The same for callers that go on without effects. The log then tells once that there are none.
  static PostEffectHandlerBase* Find();

  // Called once for each camera, before anything else. Effects that are there stay as they are.
  virtual void InitAll(Camera& camera) = 0;

  // Bloom, radial blur and darkness as a whole. Switched off, they stay so until the next frame.
  virtual bool GetPostEffectEnabled(Camera& camera) = 0;
  virtual void SetPostEffectEnabled(Camera& camera, bool enabled) = 0;

  virtual void SetBloomEnabled(Camera& camera, bool enabled) = 0;
  virtual void SetBloomThreshold(Camera& camera, float threshold) = 0;
  virtual void SetBloomMaxBrightness(Camera& camera, float maxBrightness) = 0;
  virtual void SetBloomSoftKnee(Camera& camera, float softKnee) = 0;
  virtual void SetBloomRadius(Camera& camera, float radius) = 0;
  virtual void SetBloomIntensity(Camera& camera, float intensity) = 0;

  // What stays lit while the screen is dark.
  virtual void SetScreenDarkLayers(Camera& camera, platform::LayerMask layers) = 0;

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

  // `disableOnPlayFinish` switches the effect off at the end. Without a record the screen begins or ends as
  // it is now.
  virtual void PlayScreenWhite(Camera& camera, const ScreenWhiteParameter* start,
                               const ScreenWhiteParameter* end, float duration, const Finish& finish,
                               bool disableOnPlayFinish) = 0;
  virtual void PlayRadialBlur(Camera& camera, const RadialBlur& start, const RadialBlur& end, float duration,
                              const Finish& finish, bool disableOnPlayFinish) = 0;
  virtual void PlayScreenDark(Camera& camera, float start, float end, float duration, const Finish& finish,
                              bool disableOnPlayFinish) = 0;
  void PlayScreenWhite(Camera& camera, platform::Color startColor, float startAlpha, platform::Color endColor,
                       float endAlpha, float duration, const Finish& finish, bool disableOnPlayFinish) {
    const ScreenWhiteParameter start{startColor, startAlpha}, end{endColor, endAlpha};
    PlayScreenWhite(camera, &start, &end, duration, finish, disableOnPlayFinish);
  }
  virtual void PlayScreenFog(Camera& camera, const ScreenFogParameter& start, const ScreenFogParameter& end,
                             float duration, const Finish& finish, bool disableOnPlayFinish) = 0;
  // Keeps the colour that the screen has.
  virtual void PlayScreenWhite(Camera& camera, float startAlpha, float endAlpha, float duration,
                               const Finish& finish, bool disableOnPlayFinish) = 0;
};
