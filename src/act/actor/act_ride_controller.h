#pragma once

#include "platform/core/object.h"

namespace platform {
class Transform;
}
class ACTActor;

// Seats a character on a mount, which is a character, too, and takes it off again. The rider becomes a child
// of a bone of the mount.
class ACTRideController {
 public:
  explicit ACTRideController(ACTActor& actor) : actor(actor) {}

  // Once a frame.
  void Update();

  // A mount without the bone "bip_ride" is logged, and carries nobody. Null changes nothing.
  void Mount(platform::Ref<ACTActor> ride);
  void Dismount();
  // Dismounts, and has the rider of this character dismount, too.
  void Part();

  void Fly(bool modifyLayer);
  void Land();

 private:
  bool TakeSeat(ACTActor& ride, platform::Transform& seat);
  void ForgetRide();
  void LowerCamera(float height);

  ACTActor& actor;
  bool mustSettle = false;  // rider and mount still have to take their poses
  float cameraLowered = 0;  // metres
};
