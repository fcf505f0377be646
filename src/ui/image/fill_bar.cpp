#include "ui/image/fill_bar.h"

#include <cmath>
#include <utility>

#include "foundation/system/engine_prop_utils.h"

namespace ui {
void FillBar::SetValue(float value) {
  Begin();
  run.StartTo(value);
  wrapsForward = !canFillReduce && run.goal < run.amount;
  distance = (wrapsForward ? 1 : run.goal) - run.amount;
  if (!run.isOn) FillBar::ShowValue();  // as at the end of a run
}

void FillBar::SetValueDirectly(float value) {
  Begin();
  run.JumpTo(value);
}

void FillBar::ShowValue() {
  if (image) Show(run.goal, GetLastFill());
}

float FillBar::GetValue() {
  Begin();
  return run.goal;
}

float FillBar::GetFillingAmount() {
  Begin();
  return run.amount;
}

bool FillBar::IsRight() {
  Begin();
  return image && image->GetFillOrigin() == 1;
}

// Whoever uses a bar before it is first active finds it as it will be then.
void FillBar::Begin() {
  if (std::exchange(hasBegun, true)) return;
  image = FindImage();
  if (image) run.JumpTo(rules.beginsEmpty ? 0 : image->GetFillAmount());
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
  run.JumpTo(rules.dropsLaps ? fill : value);
  Show(value, fill);
}

float FillBar::GetLastFill() const {
  const float rest = std::fmod(run.goal, 1.0f);
  if (rest > 0 || run.goal == 0) return rest;
  const bool isEmptied = isResetToZero && !(rules.oneStaysFull && run.goal == 1);
  return isEmptied ? 0 : 1;
}
}  // namespace ui
