#include "ui/image/x_image_scaling.h"

#include "foundation/system/engine_prop_utils.h"
#include "platform/math/scalar.h"
#include "ui/image/own_image.h"

using namespace platform;

void XImageScaling::SetValue(float startAmount, float endAmount, float time) {
  run.JumpTo(startAmount);
  if (image) image->SetFillAmount(run.amount);
  run.StartTo(Clamp01(endAmount));
  velocity = time > 0 ? (run.goal - run.amount) / time : 0;
}

void XImageScaling::OnCreated() { image = ui::FindOwnImage(*this, "XImageScaling"); }

void XImageScaling::OnFrame() {
  if (!run.isOn || !image) return;
  run.amount = image->GetFillAmount();
  if (velocity == 0 || run.HasArrived()) {
    run.JumpTo(run.goal);
  } else {
    run.amount += velocity * EnginePropUtils::Instance().deltaTime;
  }
  image->SetFillAmount(run.amount);
}
