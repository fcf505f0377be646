/*
 * Declares the handler that reaches a camera's effects through the `PostEffectProxy` on the
 * camera's object. Its only state is the last camera and that camera's proxy, which the three
 * private lookups share; the settings themselves live in the effects. `InitAll` comes first for
 * each camera, and after it the setters and plays may come in any order.
 */
#pragma once

#include "graphics/post/post_effect_handler_base.h"
#include "graphics/post/post_effect_proxy.h"

// Hands each call on to the effects of its camera. For a camera that was never set up nothing happens, and
// the log tells so.
class PostEffectHandler final : public PostEffectHandlerBase {
 public:
  // May be called again for the same camera: effects that are present are neither doubled nor
  // reset.
  void InitAll(Camera& camera) override;

  bool GetPostEffectEnabled(Camera& camera) override;
  // The proxy overrules this in its next `OnFrame`.
  void SetPostEffectEnabled(Camera& camera, bool enabled) override;

  // Asking for bloom below the highest quality leaves it off, without a message.
  void SetBloomEnabled(Camera& camera, bool enabled) override;
  void SetBloomThreshold(Camera& camera, float threshold) override;
  void SetBloomMaxBrightness(Camera& camera, float maxBrightness) override;
  void SetBloomSoftKnee(Camera& camera, float softKnee) override;
  void SetBloomRadius(Camera& camera, float radius) override;
  void SetBloomIntensity(Camera& camera, float intensity) override;

  void SetScreenDarkLayers(Camera& camera, platform::LayerMask layers) override;

  // This and the two setters below are independent: a colour or alpha set while the overlay is off
  // is kept for when it is switched on.
  void SetScreenWhiteEnabled(Camera& camera, bool enabled) override;
  void SetScreenWhiteColor(Camera& camera, platform::Color color) override;
  void SetScreenWhiteAlpha(Camera& camera, float alpha) override;

  void SetRadialBlurEnabled(Camera& camera, bool enabled) override;
  bool GetRadialBlurEnabled(Camera& camera) override;
  void SetRadialBlurDarkness(Camera& camera, float darkness) override;
  void SetRadialBlurStrength(Camera& camera, float strength) override;
  void SetRadialBlurSharpness(Camera& camera, float sharpness) override;
  void SetRadialBlurVignetteSize(Camera& camera, float vignetteSize) override;

  // Skills ask for these four, and no camera has them.
  void PlayDOF(Camera&, const DofParameter&, const DofParameter&, float) override {}
  void PlayGodRay(Camera&, const GodRayParameter&, const GodRayParameter&, float) override {}
  void PlayHdrBloom(Camera&, const HdrBloomParameter&, const HdrBloomParameter&, float) override {}
  // Differs from the working overload by its record type: a `RadiaBlurParameter` leads here and
  // does nothing, a `RadialBlur` leads to the one that plays.
  void PlayRadialBlur(Camera&, const RadiaBlurParameter&, const RadiaBlurParameter&, float) override {}

  // Either pointer may be null, and each is replaced on its own, so a play can run from the
  // present look to a given one.
  void PlayScreenWhite(Camera& camera, const ScreenWhiteParameter* start, const ScreenWhiteParameter* end,
                       float duration, const Finish& finish, bool disableOnPlayFinish) override;
  void PlayRadialBlur(Camera& camera, const RadialBlur& start, const RadialBlur& end, float duration,
                      const Finish& finish, bool disableOnPlayFinish) override;
  void PlayScreenDark(Camera& camera, float start, float end, float duration, const Finish& finish,
                      bool disableOnPlayFinish) override;
  void PlayScreenFog(Camera& camera, const ScreenFogParameter& start, const ScreenFogParameter& end,
                     float duration, const Finish& finish, bool disableOnPlayFinish) override;
  void PlayScreenWhite(Camera& camera, float startAlpha, float endAlpha, float duration, const Finish& finish,
                       bool disableOnPlayFinish) override;

 private:
  // All three may be null.
  platform::Ref<PostEffectProxy> ProxyOf(Camera& camera);
  // This and `WhiteOf` both go through `ProxyOf`, so they too change which camera is remembered.
  platform::Ref<PostEffect> EffectOf(Camera& camera);
  platform::Ref<ScreenWhite> WhiteOf(Camera& camera);

  platform::Ref<Camera> currentCamera;  // of the last call
  // Belongs to `currentCamera`, and the two must change together. Null here means that the camera
  // was asked and has no proxy.
  platform::Ref<PostEffectProxy> currentProxy;
};
