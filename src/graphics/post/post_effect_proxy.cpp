/*
 * Stands between callers and the three effects on one camera object. The effects are looked up
 * once on creation, and the first frame notes the bloom setting and applies the quality level.
 * From then on plays switch their effect on and pass the work to it, while `OnFrame` switches
 * `PostEffect` off once none of its parts is wanted.
 */
#include "graphics/post/post_effect_proxy.h"

#include "graphics/post/post_effect_quality.h"
#include "platform/scene/scene_object.h"

using namespace platform;

void PostEffectProxy::OnCreated() {
  // Without the effect, its pointer stays null, and the methods below test for that.
  const auto find = [this]<class Effect>(Ref<Effect>& effect, std::string_view name) {
    effect = GetOwner().Get<Effect>();
    if (!effect) EngineLog::Error(fmt::format("[PostEffectProxy.Awake] {} is null!", name));
  };
  find(postEffect, "PostEffect");
  find(screenWhite, "ScreenWhite");
  find(screenFog, "ScreenFog");
}

void PostEffectProxy::OnFirstFrame() {
  // Must be read before the call below, which overwrites `isBloomOn`.
  wasBloomOn = postEffect && postEffect->isBloomOn;
  OnChangeQualityLevel();
}

// `ScreenWhite` and `ScreenFog` are not touched here; they stay on until something else switches
// them off.
void PostEffectProxy::OnFrame() {
  if (!postEffect) return;
  postEffect->SetEnabled(postEffect->isBloomOn || postEffect->isRadialBlurOn || postEffect->isScreenDarkOn);
}

void PostEffectProxy::OnChangeQualityLevel() {
  using enum PostEffectQuality::Quality;
  if (!postEffect) return;
  const PostEffectQuality::Quality level = PostEffectQuality::QualityLevel();
  allowsBloom = level == High;
  allowsRadialPlays = level != Low;
  // Goes back to the setting of the first frame, so a later `SetBloomEnabled` does not survive a
  // change of level.
  postEffect->isBloomOn = allowsBloom && wasBloomOn;
}

void PostEffectProxy::SetBloomEnabled(bool enabled) {
  if (postEffect) postEffect->isBloomOn = enabled && allowsBloom;
}

void PostEffectProxy::PlayRadialBlur(const RadialBlur& start, const RadialBlur& end, float duration,
                                     const Action<>& finish, bool disableOnPlayFinish) {
  if (!postEffect) return;
  // At the lowest level a play passes only if the blur is on and the play will switch it off. With
  // either missing, it returns without calling `finish`.
  const bool ends = postEffect->isRadialBlurOn && disableOnPlayFinish;
  if (!allowsRadialPlays && !ends) return;
  postEffect->SetEnabled(true);
  postEffect->PlayRadialBlur(start, end, duration, finish, disableOnPlayFinish);
}

void PostEffectProxy::PlayScreenDark(float start, float end, float duration, const Action<>& finish,
                                     bool disableOnPlayFinish) {
  if (!postEffect) return;
  postEffect->SetEnabled(true);
  postEffect->PlayScreenDark(start, end, duration, finish, disableOnPlayFinish);
}

void PostEffectProxy::PlayScreenWhite(const ScreenWhiteParameter* start, const ScreenWhiteParameter* end,
                                      float duration, const Action<>& finish, bool disableOnPlayFinish) {
  if (!screenWhite) return;
  // A copy taken before the play starts to change the overlay. With both records null, the present
  // look is simply held for the duration.
  const ScreenWhiteParameter now = screenWhite->overlay;
  screenWhite->SetEnabled(true);
  screenWhite->Play(start ? *start : now, end ? *end : now, duration, finish, disableOnPlayFinish);
}

void PostEffectProxy::PlayScreenWhite(float start, float end, float duration, const Action<>& finish,
                                      bool disableOnPlayFinish) {
  if (!screenWhite) return;
  screenWhite->SetEnabled(true);
  screenWhite->Play(start, end, duration, finish, disableOnPlayFinish);
}

void PostEffectProxy::PlayScreenFog(const ScreenFogParameter& start, const ScreenFogParameter& end,
                                    float duration, const Action<>& finish, bool disableOnPlayFinish) {
  if (!screenFog) return;
  screenFog->SetEnabled(true);
  screenFog->Play(start, end, duration, finish, disableOnPlayFinish);
}
