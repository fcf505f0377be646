#include "ui/tween/object_tweens.h"

#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "platform/ui/ui_rect.h"
#include "ui/controls/image_wrapper.h"

using namespace platform;

namespace {
struct TweenNames : foundation::Names<TweenNames> {
  const std::string CSCALL_ON_GUIDE_TWEEN_POSITION_END = Text(92);
};
}  // namespace

void VUzidObjectTweenPosition::SetTweening(bool on) {
  EasedTween::SetTweening(on);
  if (!on) TellScripts(TweenNames::Instance().CSCALL_ON_GUIDE_TWEEN_POSITION_END, GetOwner().GetName());
}

Vector3 VUzidObjectTweenScale::Change(Vector3 scale, float factor) const {
  switch (directionMode) {
    case DirectionMode::Only_X: return {factor, scale.y, scale.z};
    case DirectionMode::Only_Y: return {scale.x, factor, scale.z};
    case DirectionMode::Only_Z: return {scale.x, scale.y, factor};
    default: return Vector3::One * factor;
  }
}

Vector2 VUzidObjectTweenSizeDelta::GetValue() const { return UiRect::Of(GetOwner()).GetSizeDelta(); }

void VUzidObjectTweenSizeDelta::SetValue(Vector2 size) {
  UiRect::Of(GetOwner()).SetSizeDelta(size);
  if (const Ref<ImageWrapper> image = GetOwner().Get<ImageWrapper>()) image->SetAllDirty();
}
