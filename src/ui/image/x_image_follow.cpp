#include "ui/image/x_image_follow.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/math/scalar.h"
#include "ui/image/own_image.h"

using namespace platform;

void XImageFollow::Init(float newLength) {
  length = newLength;
  ShowWith(0);
}

void XImageFollow::SetValue(float value) {
  if (image) image->SetColor(color);
  run.StartTo(value);
}

void XImageFollow::OnCreated() {
  image = ui::FindOwnImage(*this, "XImageFollow");
  if (!image) return;
  end = GetTransform().GetLocalPosition();
  color = image->GetColor();
}

void XImageFollow::OnFrame() {
  constexpr float AlphaPerFrame = 0.1f;
  if (isFading) {
    ShowWith(alpha - AlphaPerFrame);
    isFading = alpha >= 0;
  }
  if (run.isOn) Slide();
}

void XImageFollow::Slide() {
  constexpr float SmoothSeconds = 0.5f;
  run.amount =
      SmoothDamp(run.amount, run.goal, velocity, SmoothSeconds, EnginePropUtils::Instance().deltaTime);
  if (run.HasArrived()) {
    run.JumpTo(run.goal);
    alpha = color.a;
    isFading = true;
  }
  GetTransform().SetLocalPosition({end.x - (1 - run.amount) * length, end.y, end.z});
}

void XImageFollow::ShowWith(float newAlpha) {
  alpha = newAlpha;
  if (image) image->SetColor({color.r, color.g, color.b, alpha});
}
