#pragma once

#include <optional>

#include "combat/move/modes/according_state_base.h"
#include "combat/move/ray_refection_info.h"

// A skill sends the creature somewhere, be it by a dash of its own or by a blow: in a straight line, also up
// or down, and not through walls. A creature that can't get there gives up after twice the way.
class AccordingMovement final : public AccordingStateBase {
 public:
  struct Way {
    Vector3 target;
    float baseSpeed = 0;   // metres a second
    float accelerate = 0;  // what a second adds to that
    bool percent = false;  // `accelerate` is a part of the present speed
    bool needFix = true;   // it ends in front of walls
  };

  using AccordingStateBase::AccordingStateBase;

  bool Reset(const Way& way);
  // Only for a creature that is under way.
  void ResetTarget(Vector3 newTarget);
  void OnLeave() override { target.reset(); }

  // How it would bounce off the wall that its way has met. None if there was no wall.
  const std::optional<RayRefectionInfo>& GetRebound() const { return rebound; }

 private:
  bool Drive(ACTActor& actor) override;
  void StopAtWalls(const ACTActor& actor);
  Vector3 GetWay(const ACTActor& actor) const;
  bool Finish(ACTActor& actor);

  std::optional<Vector3> target;  // none unless it is under way
  float speed = 0;
  float accelerate = 0;
  bool percent = false;
  float wayLeft = 0;         // metres, until it gives up
  bool hasLeapt = false;     // off the ground
  bool isCrashWall = false;  // it is meant to reach the wall
  std::optional<RayRefectionInfo> rebound;
};
