#include "hud/numbers/x_image_float.h"

#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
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

void XImageFloat::StartFloat(Vector3 position, const hud::FloatPath& newPath, const LuaFunctionRef& onEnd) {
  constexpr float Above = 50;
  completion = onEnd;
  path = newPath;
  step = 0;
  lastStepTime = EnginePropUtils::Now();
  start = position + Vector3{0, Above, 0};
  isFloat = true;
  GetTransform().SetLocalPosition(start);
  SetAlpha(path.steps[step].alpha);
}

void XImageFloat::Stop() {
  isFloat = false;
  GetTransform().SetLocalPosition(ui::HidePosition);
}

// At most one step in a frame, so that slow devices show them all.
void XImageFloat::OnFrame() {
  constexpr float StepSeconds = 0.033f;
  if (!isFloat) return;
  const double now = EnginePropUtils::Now();
  if (now - lastStepTime <= StepSeconds) return;
  lastStepTime = now;
  ++step;
  step < path.steps.size() ? Show(path.steps[step]) : End();
}

void XImageFloat::Show(const hud::FloatStep& look) {
  const float side = path.goesLeft ? -look.side : look.side;
  Transform& transform = GetTransform();
  transform.SetLocalPosition({start.x + side * height, start.y + look.rise * height, start.z});
  transform.SetLocalScale({look.scale, look.scale, look.scale});
  SetAlpha(look.alpha);
}

void XImageFloat::End() {
  isFloat = false;
  CallLuaFunctionOnce(*this, completion);
  if (!isFloat) Stop();
}
