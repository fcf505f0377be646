#include "hud/combat/x_low_hp_container.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <utility>

#include "engine/core/constants/entity_property_define.h"
#include "engine/core/entity/entity_property_manager.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "ui/image/own_image.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
struct LowHpNames : foundation::Names<LowHpNames> {
  const std::string beforeNumber = Text(20227);
};

constexpr float LowHpRate = 0.3f;  // with just that much he is still well
constexpr float FaintAlpha = 100, FullAlpha = 255;
constexpr int32_t PulseTickMs = 20, PulseRiseMs = 500;
constexpr float PulseStep = (FullAlpha - FaintAlpha) * PulseTickMs / PulseRiseMs;
}  // namespace

void XLowHPContainer::OnCreated() {
  SetVisible(false);
  if (!FindImages()) return;
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  if (!player) return LoggerHelper::Error(foundation::WithoutStack("{0} has no player to watch"), Describe());
  EntityPropertyManager::Instance().AddEventListener<&XLowHPContainer::ShowWarningImage>(
      player, EntityPropertyDefine::Instance().cur_hp, this);
}

bool XLowHPContainer::FindImages() {
  for (int i = 0; i < GetOwner().GetChildCount(); ++i) {
    const std::string name = fmt::format("{}{}", LowHpNames::Instance().beforeNumber, i);
    const Ref<Image> image = ui::FindImageOn(GetChild(name), name, *this, "XLowHPContainer");
    if (!image) return false;
    images.push_back(image);
  }
  return true;
}

void XLowHPContainer::ShowWarningImage() {
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  const bool isLow =
      player && static_cast<float>(player->cur_hp()) / static_cast<float>(player->max_hp) < LowHpRate;
  const bool isOn = pulseTimer != TimerHeap::INVALID_ID;
  if (isLow == isOn) return;
  if (isLow) {
    pulseTimer = TimerHeap::AddTimer(0, PulseTickMs, Action<>::Of<&XLowHPContainer::Twinkle>(this));
    SetAlpha(FaintAlpha);
    isRising = true;
  } else {
    TimerHeap::DelTimer(std::exchange(pulseTimer, TimerHeap::INVALID_ID));
  }
  SetVisible(isLow);
}

void XLowHPContainer::Twinkle() {
  SetAlpha(std::clamp(alpha + (isRising ? PulseStep : -PulseStep), FaintAlpha, FullAlpha));
  if (alpha == FullAlpha || alpha == FaintAlpha) isRising = !isRising;
}

void XLowHPContainer::SetAlpha(float newAlpha) {
  alpha = newAlpha;
  for (const Ref<Image>& image : images) {
    if (image) image->SetColor({1, 1, 1, alpha / FullAlpha});
  }
}
