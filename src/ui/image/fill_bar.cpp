#include "ui/image/fill_bar.h"

#include <cmath>

#include "foundation/system/engine_prop_utils.h"

namespace ui {
void FillBar::SetValue(float value) {
  hasValue = true;
  run.StartTo(value);
  wrapsForward = !canFillReduce && run.goal < run.amount;
  distance = (wrapsForward ? 1 : run.goal) - run.amount;
}

void FillBar::SetValueDirectly(float value) {
  hasValue = true;
  run.JumpTo(value);
}

void FillBar::ShowValue() {
  if (image) Show(run.goal, GetLastFill());
}

void FillBar::Begin(platform::Ref<platform::Image> ownImage, std::optional<float> start) {
  image = ownImage;
  if (!image) return;
  run.JumpTo(hasValue ? run.goal : start.value_or(image->GetFillAmount()));
  if (hasValue) ShowValue();
}

void FillBar::Show(float /*value*/, float fill) { image->SetFillAmount(fill); }

void FillBar::OnFrame() {
  if (!run.isOn || !image) return;
  // Near is enough: on the last bit of the way a bar may be too slow to move at all.
  const bool hasPassedFull = (wrapsForward || !canFillReduce) && run.amount > 1 - FillRun::Near;
  const float seconds = EnginePropUtils::Instance().deltaTime;
  run.amount = damping > 0 ? run.amount + distance / damping * seconds : run.goal;
  if (!hasPassedFull && !run.HasArrived()) return Show(run.amount, std::fmod(run.amount, 1.0f));

  const float value = run.goal, fill = GetLastFill();
  run.JumpTo(ending.dropsLaps ? fill : value);
  Show(value, fill);
}

float FillBar::GetLastFill() const {
  const float rest = std::fmod(run.goal, 1.0f);
  if (rest > 0 || run.goal == 0) return rest;
  const bool isEmptied = isResetToZero && !(ending.oneStaysFull && run.goal == 1);
  return isEmptied ? 0 : 1;
}
}  // namespace ui
