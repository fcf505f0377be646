#pragma once

namespace ui {
// An amount on its way to a goal; 1 is a full bar. Whoever has one moves the amount, frame by frame. Goals
// below 0, and what is no finite number, count as 0.
class FillRun {
 public:
  static constexpr float Near = 0.001f;  // who is that close has arrived
  static float ToGoal(float value);

  // Begins at the last goal, wherever the amount is by now. If that is the new one, too, nothing begins, and
  // a run that is on has arrived.
  void StartTo(float newGoal);
  void JumpTo(float newGoal);
  // Whether the amount is near the goal, or past it as seen from the start.
  bool HasArrived() const;

  float amount = 1;
  float goal = 1;
  bool isOn = false;

 private:
  int direction = 1;
};
}  // namespace ui
