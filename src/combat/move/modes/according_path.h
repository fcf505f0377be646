#pragma once

#include "combat/move/modes/according_state_base.h"

// Along the corners of a way that `FindPathManager` has found.
class AccordingPath final : public AccordingStateBase {
 public:
  using AccordingStateBase::AccordingStateBase;

  // False if no way leads there, and if the creature is on its way to that target: then only the new speed
  // and distance count. `refresh` reads the creature's speed anew in each frame.
  bool Reset(Vector3 target, float speed, float endDistance, bool refresh);
  void OnLeave() override;
  Path GetPath() const override;

 private:
  struct Wish {
    Vector3 target;
    float speed = 0;        // metres a second
    float endDistance = 0;  // nearer than that is there
    bool refresh = false;
  };

  bool Drive(ACTActor& actor) override;
  Path FindWay(const ACTActor& actor, Vector3 target) const;
  bool HasCornerLeft() const { return nextCorner < path.size(); }
  void TakeNextCorner(float height);
  bool IsStuck(float distance);

  Wish wish;
  Vector3 movingTo;  // the target of the move under way; zero without any
  Path path;
  size_t nextCorner = 0;  // in `path`
  Vector3 start, goal;    // of the present part, from corner to corner
  float partLength = 0;   // across the ground
  float lastDistance = 0;
  double stuckSince = 0;  // real time; 0 while it gets on
};
