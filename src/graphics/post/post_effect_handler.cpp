/*
 * Carries post effect calls for a camera to the components on that camera's object. `InitAll` puts
 * the components there and must come first for a camera. The other public methods start at
 * `ProxyOf`, which remembers the last camera and its proxy so that a run of calls for one camera
 * needs one lookup. The bloom switch and the plays then go through the proxy, which knows the
 * quality limits, while the other setters write straight into the effect. A null on the way ends
 * the call: getters answer false, setters and plays do nothing.
 */
#include "graphics/post/post_effect_handler.h"

#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
// Null if the object has that effect already.
template <class Effect> Ref<Effect> AddMissing(SceneObject& object) {
  // The null is what lets `InitAll` tell a fresh effect from one that was there, and so leave the
  // state of the latter alone.
  return object.Get<Effect>() ? nullptr : object.Add<Effect>();
}
}  // namespace

// The order matters: the proxy looks up the other three on its object once, in `OnCreated`, and
// does not look again, so it is added last.
void PostEffectHandler::InitAll(Camera& camera) {
  SceneObject& object = camera.GetOwner();
  AddMissing<PostEffect>(object);
  // Only a fresh overlay is switched off here. One that was already on the object keeps its state,
  // even if it is showing, and the same holds for the fog.
  if (const Ref<ScreenWhite> white = AddMissing<ScreenWhite>(object)) white->SetEnabled(false);
  if (const Ref<ScreenFog> fog = AddMissing<ScreenFog>(object)) fog->SetEnabled(false);
  AddMissing<PostEffectProxy>(object);
  // Filling the cache here also replaces a null that `ProxyOf` may have kept for this camera from
  // a call that came too early.
  currentCamera = camera;
  currentProxy = object.Get<PostEffectProxy>();
}

// The cache holds one camera. Calls that alternate between two cameras stay correct but look up
// the proxy each time.
Ref<PostEffectProxy> PostEffectHandler::ProxyOf(Camera& camera) {
  if (currentCamera == camera) return currentProxy;
  // Stored before the result is known, so a miss is remembered too: ten calls in a row for a
  // camera without a proxy log one line, not ten.
  currentCamera = camera;
  currentProxy = camera.GetOwner().Get<PostEffectProxy>();
  if (!currentProxy) EngineLog::Info(camera.Describe() + " has no post effects");
  return currentProxy;
}

// Null in two cases: the camera has no proxy, or its proxy found no `PostEffect` when it was
// created.
Ref<PostEffect> PostEffectHandler::EffectOf(Camera& camera) {
  const Ref<PostEffectProxy> proxy = ProxyOf(camera);
  return proxy ? proxy->GetPostEffect() : nullptr;
}

// Null in the same two cases as `EffectOf`, here for the `ScreenWhite`.
Ref<ScreenWhite> PostEffectHandler::WhiteOf(Camera& camera) {
  const Ref<PostEffectProxy> proxy = ProxyOf(camera);
  return proxy ? proxy->GetScreenWhite() : nullptr;
}

// Tells whether the component is on, which the proxy works out anew in each `OnFrame` from the
// bloom, blur and darkness switches.
bool PostEffectHandler::GetPostEffectEnabled(Camera& camera) {
  const Ref<PostEffect> effect = EffectOf(camera);
  return effect && effect->IsEnabled();
}

// Reads the switch of the blur alone, so it can be true while the component as a whole is off.
bool PostEffectHandler::GetRadialBlurEnabled(Camera& camera) {
  const Ref<PostEffect> effect = EffectOf(camera);
  return effect && effect->isRadialBlurOn;
}

// Holds only until the proxy's next `OnFrame`. To keep the effect off, the three switches that the
// proxy reads must be off as well.
void PostEffectHandler::SetPostEffectEnabled(Camera& camera, bool enabled) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->SetEnabled(enabled);
}

// Goes through the proxy and not through `EffectOf`, because the proxy refuses bloom that the
// quality level does not allow.
void PostEffectHandler::SetBloomEnabled(Camera& camera, bool enabled) {
  if (const Ref<PostEffectProxy> proxy = ProxyOf(camera)) proxy->SetBloomEnabled(enabled);
}

// Like the other bloom values, this is written whether or not bloom is on, and it does not switch
// bloom on.
void PostEffectHandler::SetBloomThreshold(Camera& camera, float threshold) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->bloom.threshold = threshold;
}

void PostEffectHandler::SetBloomMaxBrightness(Camera& camera, float maxBrightness) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->bloom.maxBrightness = maxBrightness;
}

void PostEffectHandler::SetBloomSoftKnee(Camera& camera, float softKnee) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->bloom.softKnee = softKnee;
}

void PostEffectHandler::SetBloomRadius(Camera& camera, float radius) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->bloom.radius = radius;
}

void PostEffectHandler::SetBloomIntensity(Camera& camera, float intensity) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->bloom.intensity = intensity;
}

void PostEffectHandler::SetScreenDarkLayers(Camera& camera, LayerMask layers) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->screenDark.layers = layers;
}

// No quality level is asked here, and the proxy's `OnFrame` leaves this component alone, so the
// state lasts beyond the frame.
void PostEffectHandler::SetScreenWhiteEnabled(Camera& camera, bool enabled) {
  if (const Ref<ScreenWhite> white = WhiteOf(camera)) white->SetEnabled(enabled);
}

void PostEffectHandler::SetScreenWhiteColor(Camera& camera, Color color) {
  if (const Ref<ScreenWhite> white = WhiteOf(camera)) white->overlay.Color = color;
}

void PostEffectHandler::SetScreenWhiteAlpha(Camera& camera, float alpha) {
  if (const Ref<ScreenWhite> white = WhiteOf(camera)) white->overlay.Alpha = alpha;
}

// Writes the switch directly, so unlike `PlayRadialBlur` it also takes effect at the lowest
// quality. The proxy's next `OnFrame` switches the component to match.
void PostEffectHandler::SetRadialBlurEnabled(Camera& camera, bool enabled) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->isRadialBlurOn = enabled;
}

void PostEffectHandler::SetRadialBlurDarkness(Camera& camera, float darkness) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->radialBlur.blur.darkness = darkness;
}

void PostEffectHandler::SetRadialBlurStrength(Camera& camera, float strength) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->radialBlur.blur.strength = strength;
}

void PostEffectHandler::SetRadialBlurSharpness(Camera& camera, float sharpness) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->radialBlur.blur.sharpness = sharpness;
}

void PostEffectHandler::SetRadialBlurVignetteSize(Camera& camera, float vignetteSize) {
  if (const Ref<PostEffect> effect = EffectOf(camera)) effect->radialBlur.blur.vignetteSize = vignetteSize;
}

// Null records are passed on as they are; the proxy puts the present overlay in their place.
// Without a proxy `finish` is not called, and this goes for the other plays too.
void PostEffectHandler::PlayScreenWhite(Camera& camera, const ScreenWhiteParameter* start,
                                        const ScreenWhiteParameter* end, float duration, const Finish& finish,
                                        bool disableOnPlayFinish) {
  if (const Ref<PostEffectProxy> proxy = ProxyOf(camera))
    proxy->PlayScreenWhite(start, end, duration, finish, disableOnPlayFinish);
}

// The proxy may drop this play because of the quality level, so a caller cannot count on `finish`.
void PostEffectHandler::PlayRadialBlur(Camera& camera, const RadialBlur& start, const RadialBlur& end,
                                       float duration, const Finish& finish, bool disableOnPlayFinish) {
  if (const Ref<PostEffectProxy> proxy = ProxyOf(camera))
    proxy->PlayRadialBlur(start, end, duration, finish, disableOnPlayFinish);
}

void PostEffectHandler::PlayScreenDark(Camera& camera, float start, float end, float duration,
                                       const Finish& finish, bool disableOnPlayFinish) {
  if (const Ref<PostEffectProxy> proxy = ProxyOf(camera))
    proxy->PlayScreenDark(start, end, duration, finish, disableOnPlayFinish);
}

void PostEffectHandler::PlayScreenFog(Camera& camera, const ScreenFogParameter& start,
                                      const ScreenFogParameter& end, float duration, const Finish& finish,
                                      bool disableOnPlayFinish) {
  if (const Ref<PostEffectProxy> proxy = ProxyOf(camera))
    proxy->PlayScreenFog(start, end, duration, finish, disableOnPlayFinish);
}

// Moves the alpha alone, so a colour set earlier with `SetScreenWhiteColor` stays.
void PostEffectHandler::PlayScreenWhite(Camera& camera, float startAlpha, float endAlpha, float duration,
                                        const Finish& finish, bool disableOnPlayFinish) {
  if (const Ref<PostEffectProxy> proxy = ProxyOf(camera))
    proxy->PlayScreenWhite(startAlpha, endAlpha, duration, finish, disableOnPlayFinish);
}
