#pragma once

#include "act/actor/actor_movement.h"

class ACTActor;

// Moves a character: on the ground and in the air, down into the ground when it is dead, or in free flight. A
// walking character always follows the hills of the terrain. Other things stop it only if it moves by its
// capsule, which `usePlayerController` tells.
//
// Speeds are in metres a second.
class ACTActorController : public ActorMovementSettings, ActorMovementState {
 public:
  using Vector3 = platform::Vector3;
  template <class T> using Ref = platform::Ref<T>;

  // On the layer `Actor`, a character on the ground checks the ground's height only every so many frames. The
  // player's own character is on another layer, and checks whenever it has moved.
  static constexpr int checkOnGroundFrame = 30;
  static constexpr float SinkSpeed = 0.3f;

  explicit ACTActorController(ACTActor& actor);

  // Once a frame, after all `OnFrame`.
  void Update();

  // Sets the speed across the ground, until the next call; the height of `movement` doesn't count. `right`:
  // the animation goes sideways.
  void Move(Vector3 movement, bool right = false);
  void Stop() { horizontalSpeed = {}; }
  void StopVertical() { verticalSpeed = 0; }
  // `vSpeed` is upward. The fall begins at the earliest `keepFloatTime` seconds after the jump.
  void Jump(float vSpeed, float keepFloatTime);
  // By how much the speed across the ground drops in a second; 0 keeps it.
  void SetSlowRate(float rate) { slowRate = rate; }
  // Sinks into the ground until `StopSinking`, which puts the character back on the ground.
  void Sink() { isSinkingDown = true; }
  void StopSinking();
  // Drops to the ground at once. With rare checks (`checkOnGroundFrame`) the height may be an old one.
  void ToGround();
  // Has the next step check the height of the ground.
  void LookForGround() { framesToNextCheck = 0; }

  void SetFreeFly(bool free) { isFlyingFree = free; }
  void UpdateFreeFlyArgs(const FreeFlyArgs& args);
  // While `must`, the character has the place and rotation of `target`.
  void SetLockToFly(Ref<platform::Transform> target, bool must);

  // Whether a tilted character comes level again by itself.
  void SetUpdateFaceEnabled(bool enabled) { keepsLevel = enabled; }
  // Twists the back towards the way that the character goes, by up to 60 degrees. The animation undoes the
  // twist in each frame.
  void UpdateBone();

  // Makes all as new for the next creature, but for `alwaysCheckGround`, which is off then.
  void Reset();

  Ref<platform::CharacterCapsule> GetController() const { return capsule; }
  void SetControllerEnabled(bool enabled);
  float GetRadius() const { return capsule ? capsule->GetRadius() : 0; }
  float GetHeight() const { return capsule ? capsule->GetHeight() : 0; }
  void SetRadius(float radius);
  void SetBoxHeight(float height);  // the centre of the capsule stays

  Vector3 GetHorizontalSpeed() const { return horizontalSpeed; }
  Vector3 GetMovement() const { return movement; }  // the speed of the last frame
  bool IsMoving() const { return movement.x != 0 || movement.z != 0; }
  bool HasCrashedWall() const;  // whether the capsule met a wall in the last frame
  void ForgetWalls() { collisionFlags = 0; }
  bool IsSinking() const { return isSinkingDown; }
  float GetGroundHeight() const { return groundHeight; }  // at the last check

 private:
  void Walk(float seconds);
  void CheckGround();
  void FindGround(Vector3 position);
  void UpdateVerticalSpeed(float seconds);
  void MoveOn(float seconds);
  void UpdateSpeedValues();
  void SlowDown(float seconds);
  void ComeLevel();
  void SinkDown(float seconds);
  void FlyFree(float seconds);
  void FlyLocked();
  void SetHeight(float height);

  ACTActor& actor;
  const Ref<platform::CharacterCapsule> capsule;
  const float ownRadius, ownHeight;  // of the capsule, as the model has brought them
};
