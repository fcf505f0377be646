#pragma once

#include "platform/core/object.h"

namespace platform {
class Transform;
}
class ACTActor;

// Seats a character on another one, and takes it off again. The rider is a child of a bone of its mount,
// whose movement carries both.
class ACTRideController {
 public:
  explicit ACTRideController(ACTActor& actor) : actor(actor) {}

  // Once a frame.
  void Update();

  // A mount without a place for a rider is logged, and carries nobody. Null changes nothing.
  void Mount(platform::Ref<ACTActor> ride);
  void Dismount();
  // Neither rides nor carries anybody any more.
  void Part();

  void Fly(bool modifyLayer);
  void Land();

 private:
  bool TakeSeat(ACTActor& ride, platform::Transform& seat);
  void ForgetRide();
  void LowerCamera(float height);

  ACTActor& actor;
  bool mustSettle = false;  // both still have to take their poses
  float cameraLowered = 0;  // by so much, in metres
};
