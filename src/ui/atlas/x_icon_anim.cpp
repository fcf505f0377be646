#include "ui/atlas/x_icon_anim.h"

#include "ui/atlas/game_sprite_animation_utils.h"

using namespace platform;

void XIconAnim::SetSprites(const std::vector<std::string>& names, Color color, bool raycastTarget) {
  if (!names.empty()) Show(names, {color, raycastTarget});
}

void XIconAnim::SetIsAnimation(bool on) const {
  if (proxy) proxy->isAnimation = on;
}

void XIconAnim::SetPlayAnimation(bool on) {
  playAnimation = on;
  SetIsAnimation(on);
}

void XIconAnim::SetSpeed(int32_t frames) {
  speed = frames;
  if (proxy) proxy->speed = speed;
}

void XIconAnim::Animate(const std::vector<std::string>& names, const ui::FrameArea& frames) {
  proxy =
      GameSpriteAnimationUtils::GetSpritesProxy<XIconAnimProxy>(GetImageWrapper()->GetOwner(), names, frames);
  proxy->speed = speed;
  proxy->isAnimation = playAnimation;
}

void XIconAnimOnce::SetSprites(const std::vector<std::string>& names, float seconds) {
  if (names.empty()) return;
  second = seconds;
  const Ref<XIconAnimOnce> self = *this;
  GetOwner().SetActive(true);  // whoever hears of that may destroy it
  if (!self) return;
  ForgetShown();
  Show(names, {});
}

void XIconAnimOnce::Animate(const std::vector<std::string>& names, const ui::FrameArea& frames) {
  const auto proxy = GameSpriteAnimationUtils::GetSpritesProxy<XIconAnimOnceProxy>(
      GetImageWrapper()->GetOwner(), names, frames);
  proxy->changeOneTime = second / static_cast<float>(names.size());
  proxy->ignoreTimeScale = ignoreTimeScale;
}
