#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "combat/move/modes/according_state_base.h"

// Straight to a point on the ground. A creature that can't get there gives up after twice the time that the
// way should take.
class AccordingLine : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  // `refresh` reads the creature's speed anew in each frame.
  bool Reset(Vector3 target, float speed, float endDistance = 0, bool refresh = false);
  void OnLeave() override { target = {}; }
  Path GetPath() const override;

 private:
  bool Drive(ACTActor& actor) final;
  virtual void OnStep() { CutSkill(); }

  Vector3 target;  // zero is none
  float speed = 0;
  float endDistance = 0;
  bool refresh = false;
  float timeLeft = 0;
};

// Leaps straight to a point on the ground, also through walls.
class AccordingJump final : public AccordingLine {
 public:
  using AccordingLine::AccordingLine;

  // `animation` plays by its name.
  bool Reset(Vector3 target, float xSpeed, float ySpeed, std::string_view animation);
  void OnEnter() override;
  void OnLeave() override;

 private:
  void OnStep() override {}

  float upSpeed = 0;
  std::string animation;
  std::shared_ptr<const void> wayThroughWalls;  // walls are open as long as this is held
};
