#include "hud/numbers/x_image_float.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "hud/numbers/attack_looks.h"
#include "lua/driver/call_lua_function.h"
#include "ui/widgets/hide_position.h"

using namespace platform;

void XImageFloat::OnCreated() {
  image = GetOwner().Get<Image>();
  if (!image) {
    LoggerHelper::Error(foundation::WithoutStack("image is null in XImageFloat awake in {0}"),
                        GetOwner().GetName());
    return SetEnabled(false);
  }
  height = image->GetPreferredSize().y;
  color = image->GetColor();
}

void XImageFloat::StartFloat(Vector3 position, const Cause& cause, const LuaFunctionRef& onEnd) {
  constexpr float Above = 50;
  completion = onEnd;
  curve = hud::GetFloatCurve(hud::FindAttackLook(cause.type).mode, cause.isPlayer);
  step = 0;
  lastStepTime = EnginePropUtils::Now();
  start = position + Vector3{0, Above, 0};
  goesLeft = cause.isLeft || cause.isPlayer;
  isFloat = true;
  GetTransform().SetLocalPosition(start);
  SetAlpha(curve[step].alpha);
}

void XImageFloat::Stop() {
  isFloat = false;
  completion = {};
  GetTransform().SetLocalPosition(ui::HidePosition);
}

void XImageFloat::SetAlpha(float alpha) {
  color.a = alpha;
  if (image) image->SetColor(color);
}

// At most one step in a frame, so that slow devices show them all.
void XImageFloat::OnFrame() {
  constexpr float StepSeconds = 0.033f;
  if (!isFloat) return;
  const float now = EnginePropUtils::Now();
  if (now - lastStepTime <= StepSeconds) return;
  lastStepTime = now;
  ++step;
  step < curve.size() ? Show(curve[step]) : End();
}

void XImageFloat::Show(const hud::FloatStep& look) {
  const float side = goesLeft ? -look.side : look.side;
  Transform& transform = GetTransform();
  transform.SetLocalPosition(start + Vector3{side, look.rise, 0} * height);
  transform.SetLocalScale(Vector3::One * look.scale);
  SetAlpha(look.alpha);
}

void XImageFloat::End() {
  isFloat = false;
  CallLuaFunctionOnce(*this, completion);
  if (!isFloat) Stop();
}
