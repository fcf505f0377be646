#include "ui/image/x_image_upgrade_filling.h"

#include <cmath>

#include "foundation/system/engine_prop_utils.h"
#include "platform/math/scalar.h"
#include "ui/image/own_image.h"

using namespace platform;

void XImageUpgradeFilling::SetValue(float value) {
  run.StartTo(value);
  laps = ToInt(run.goal);
  rest = std::fmod(run.goal, 1.0f);
}

void XImageUpgradeFilling::SetValueDirectly(float value) {
  run.JumpTo(value);
  if (image) image->SetFillAmount(run.amount);
}

void XImageUpgradeFilling::OnCreated() {
  image = ui::FindOwnImage(*this, "XImageFilling");
  if (image) run.JumpTo(image->GetFillAmount());
}

void XImageUpgradeFilling::OnFrame() {
  constexpr float VelocityPerLap = 0.2f;
  if (!run.isOn || !image) return;
  if (laps > 0) {
    run.goal = 1;
    velocity = VelocityPerLap * static_cast<float>(laps);
  }
  run.amount = SmoothDamp(run.amount, run.goal, velocity, damping, EnginePropUtils::Instance().deltaTime);
  if (run.HasArrived()) EndStretch();
  image->SetFillAmount(run.amount);
}

void XImageUpgradeFilling::EndStretch() {
  if (laps == 0) return run.JumpTo(run.goal);
  run.amount = 0;
  if (--laps == 0) run.goal = rest;
}
