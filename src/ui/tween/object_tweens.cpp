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

void VUzidObjectTweenScale::SetValue(float factor) {
  Vector3 scale = GetTransform().GetLocalScale();
  switch (directionMode) {
    case DirectionMode::Only_X: scale.x = factor; break;
    case DirectionMode::Only_Y: scale.y = factor; break;
    case DirectionMode::Only_Z: scale.z = factor; break;
    default: scale = Vector3::One * factor;
  }
  GetTransform().SetLocalScale(scale);
}

Vector2 VUzidObjectTweenSizeDelta::GetValue() const { return UiRect::Of(GetOwner()).GetSizeDelta(); }

void VUzidObjectTweenSizeDelta::SetValue(Vector2 size) {
  UiRect::Of(GetOwner()).SetSizeDelta(size);
  if (const Ref<ImageWrapper> image = GetOwner().Get<ImageWrapper>()) image->SetAllDirty();
}
