#pragma once

#include <optional>

#include "platform/math/vector.h"
#include "platform/physics/character_capsule.h"

// What the game sets of a character's movement.
struct ActorMovementSettings {
  float gravity = 20;
  bool isStatic = false;             // it stands where it is, even in the air
  bool alwaysCheckGround = true;     // it looks for the ground even if it has not moved
  bool usePlayerController = false;  // it moves by its capsule
  bool needFixHeight = false;        // `ToGround` leaves room below it
  float verticalSpeed = 0;           // upward
};

// In free flight it flies on by itself. Its horizontal speed only steers it.
struct FreeFlyArgs {
  float rrate = 30;         // degrees a second
  float hspeed = 0;         // forward
  float hdeceleration = 0;  // added to that in a second
  float vspeed = 0;
  float g = 0;
  float minHeight = 0;
};

// What `ACTActorController` keeps from frame to frame.
struct ActorMovementState {
  platform::Vector3 horizontalSpeed;
  platform::Vector3 movement;
  platform::CollisionFlags collisionFlags = 0;
  float slowRate = 0;
  float floatTimeLeft = 0;
  bool keepsLevel = true;

  float groundHeight = 0;
  std::optional<platform::Vector3> groundSoughtAt;  // none: it looks again
  int framesToNextCheck = 0;

  bool isSinkingDown = false;
  float sunk = 0;  // metres

  bool isFlyingFree = false;
  FreeFlyArgs flight;
  float gainedSpeed = 0, gainedVerticalSpeed = 0;

  bool isLocked = false;
  platform::Ref<platform::Transform> leader;
};
