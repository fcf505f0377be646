#pragma once

#include <string>

#include "act/actor/act_actor.h"
#include "demo/tour.h"
#include "world/entity/entity_player.h"

namespace demo {
// The player of a chapter: a guard whom the main camera follows, and whom the stick or the keys steer.
class Hero {
 public:
  // Waits for the guard and for the camera. The client must have booted, and must have a scene.
  Hero(Tour& tour, platform::Vector3 place, float yaw);
  ~Hero();

  ACTActor& Model() const { return *player->actor; }

 private:
  platform::Ref<EntityPlayer> player;
};

// The point of a character that the camera follows.
platform::Transform& CameraSlotOf(const ACTActor& who);
// Where somebody is seen: "40 % from the left, 55 % up", or "out of sight".
std::string OnScreen(const ACTActor& who);
// From now on the main camera looks at the target from there; with null, at the one whom it follows.
void LookFrom(Tour& tour, platform::Vector3 angles, float distance,
              platform::Ref<platform::Transform> target = nullptr);
// The place of the main camera and its angles.
std::string CameraPose();
}  // namespace demo
