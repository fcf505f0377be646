#include "ui/atlas/x_icon_anim_proxy.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/core/clock.h"

using namespace platform;

void XIconAnimProxyBase::SetSprites(const std::vector<std::string>& names, const ui::FrameArea& frames) {
  auto& own = GetOwner().Require<ImageWrapper>();
  image = own;
  sprites = ui::FindSprites(names, own);
  area = frames;
}

void XIconAnimProxyBase::ShowNext() {
  const auto& [sprite, params] = sprites->at(next++);
  if (!image) return;
  area.Place(*image, *params);
  image->SetSprite(sprite);
}

void XIconAnimProxy::OnFrame() {
  if (!isAnimation || !HasSprites() || space-- > 0) return;
  space = int64_t{speed} - 1;
  if (IsOver()) Restart();
  ShowNext();
}

void XIconAnimOnceProxy::OnFrame() {
  if (IsOver() || changeOneTime == 0) return;
  nowSecond += ignoreTimeScale ? Clock::RealDelta() : EnginePropUtils::Instance().deltaTime;
  if (nowSecond >= changeOneTime * static_cast<float>(GetNext() + 1)) ShowNext();
}
