#pragma once

#include <optional>

#include "platform/math/vector.h"
#include "platform/physics/character_capsule.h"

// What the game sets of a character's movement.
struct ActorMovementSettings {
  float gravity = 20;                // m/s², downward
  bool isStatic = false;             // the character stays where it is, even in the air
  bool alwaysCheckGround = true;     // looks for the ground even if the character has not moved
  bool usePlayerController = false;  // moves by the capsule, which obstacles stop
  bool needFixHeight = false;        // `ToGround` leaves room below the character
  float verticalSpeed = 0;           // m/s, upward
};

// How a character flies on by itself in free flight. There `Move` only steers it to the sides.
struct FreeFlyArgs {
  float rrate = 30;         // how fast it turns, in degrees a second
  float hspeed = 0;         // m/s, forward
  float hdeceleration = 0;  // m/s² that are added to `hspeed`, so it slows down below 0
  float vspeed = 0;         // m/s, upward
  float g = 0;              // m/s², downward
  float minHeight = 0;      // metres; at this height or below, the fall ends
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
  std::optional<platform::Vector3> groundSoughtAt;  // empty if the ground must be sought anew
  int framesToNextCheck = 0;

  bool isSinkingDown = false;
  float sunk = 0;  // metres

  bool isFlyingFree = false;
  FreeFlyArgs flight;
  float gainedSpeed = 0, gainedVerticalSpeed = 0;

  bool isLocked = false;
  platform::Ref<platform::Transform> leader;
};
