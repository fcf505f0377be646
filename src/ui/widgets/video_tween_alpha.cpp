#include "ui/widgets/video_tween_alpha.h"

#include "platform/core/clock.h"

void VideoTweenAlpha::SetFromToAlpha(float formAlpha, float toAlpha, float duration) {
  IsTweening = duration > 0;
  alpha = IsTweening ? formAlpha : toAlpha;
  goal = toAlpha;
  change = IsTweening ? (toAlpha - formAlpha) / duration : 0;
  isRising = toAlpha >= formAlpha;
  SetColor(alpha);
}

void VideoTweenAlpha::SetColor(float nowAlpha) {
  if (const platform::Ref<platform::Material> material = GetMaterial()) {
    material->SetColor("_Color", {1, 1, 1, nowAlpha});
  }
}

void VideoTweenAlpha::OnFrame() {
  if (!IsTweening) return;
  alpha += change * platform::Clock::Delta();
  SetColor(alpha);
  IsTweening = (goal >= alpha) == isRising;
}
