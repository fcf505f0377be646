#pragma once

#include "graphics/post/post_effect.h"
#include "graphics/post/screen_fog.h"
#include "graphics/post/screen_white.h"

// The way to the post effects of a camera. It lets through what the quality allows, and switches them on when
// they are needed. Without one of them, which the log tells, it passes over what is asked of that.
class PostEffectProxy final : public platform::Component {
 public:
  void SetBloomEnabled(bool enabled);

  // At the lowest quality nothing plays, and `finish` is never called. But a blur that is on can always be
  // played to its end.
  void PlayRadialBlur(const RadialBlur& start, const RadialBlur& end, float duration,
                      const platform::Action<>& finish, bool disableOnPlayFinish);
  void PlayScreenDark(float start, float end, float duration, const platform::Action<>& finish,
                      bool disableOnPlayFinish);
  // Without a record it begins or ends as the screen is now.
  void PlayScreenWhite(const ScreenWhiteParameter* start, const ScreenWhiteParameter* end, float duration,
                       const platform::Action<>& finish, bool disableOnPlayFinish);
  void PlayScreenWhite(float start, float end, float duration, const platform::Action<>& finish,
                       bool disableOnPlayFinish);
  void PlayScreenFog(const ScreenFogParameter& start, const ScreenFogParameter& end, float duration,
                     const platform::Action<>& finish, bool disableOnPlayFinish);

  // Takes over the present `PostEffectQuality`.
  void OnChangeQualityLevel();

  const platform::Ref<PostEffect>& GetPostEffect() const { return postEffect; }
  const platform::Ref<ScreenWhite>& GetScreenWhite() const { return screenWhite; }

 private:
  void OnCreated() override;
  void OnFirstFrame() override;
  void OnFrame() override;

  platform::Ref<PostEffect> postEffect;
  platform::Ref<ScreenWhite> screenWhite;
  platform::Ref<ScreenFog> screenFog;
  bool allowsBloom = true;
  bool allowsRadialPlays = true;
  bool wasBloomOn = false;  // at the start, and so it will be at the highest quality
};
