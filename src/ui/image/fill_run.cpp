#include "ui/image/fill_run.h"

#include <cmath>

#include "platform/math/scalar.h"

namespace ui {
float FillRun::ToGoal(float value) { return std::isfinite(value) && value > 0 ? value : 0; }

void FillRun::StartTo(float newGoal) {
  amount = goal;
  goal = ToGoal(newGoal);
  if (goal == amount) return;
  isOn = true;
  direction = platform::Sign2(goal - amount);
}

void FillRun::JumpTo(float newGoal) {
  amount = goal = ToGoal(newGoal);
  isOn = false;
}

bool FillRun::HasArrived() const {
  const float way = goal - amount;
  return std::abs(way) < Near || platform::Sign2(way) != direction;
}
}  // namespace ui
