#pragma once

#include "act/actor/actor_movement.h"

class ACTActor;

// Moves a character: on the ground and in the air, down into the ground when it is dead, or in free flight.
// The terrain carries it, wherever the hills go; whatever else stands in its way stops it only if it moves by
// its capsule.
//
// Speeds are in metres a second.
class ACTActorController : public ActorMovementSettings, ActorMovementState {
 public:
  using Vector3 = platform::Vector3;
  template <class T> using Ref = platform::Ref<T>;

  // A character on the ground looks for it again only after so many frames, if it is on the layer `Actor`.
  // One that the player steers is on another, and looks whenever it has moved.
  static constexpr int checkOnGroundFrame = 30;

  explicit ACTActorController(ACTActor& actor);

  // Once a frame, late.
  void Update();

  // Across the ground, until it is told otherwise; the height doesn't count. `right`: its animation goes
  // sideways.
  void Move(Vector3 movement, bool right = false);
  void Stop() { horizontalSpeed = {}; }
  void StopVertical() { verticalSpeed = 0; }
  // When it falls again, it floats until `keepFloatTime` is over, in seconds since the jump.
  void Jump(float vSpeed, float keepFloatTime);
  // How much slower it gets in a second; 0 leaves it its speed.
  void SetSlowRate(float rate) { slowRate = rate; }
  // Down into the ground, until it is told to stop: then it is on the ground again.
  void Sink() { isSinkingDown = true; }
  void StopSinking();
  // At once, on the ground below it. Where it looks for that only now and then, this may be the old height.
  void ToGround();
  // In its next step, and not only after so many frames.
  void LookForGround() { framesToNextCheck = 0; }

  void SetFreeFly(bool free) { isFlyingFree = free; }
  void UpdateFreeFlyArgs(const FreeFlyArgs& args);
  // Goes where `target` goes, and turns as that does.
  void SetLockToFly(Ref<platform::Transform> target, bool must);

  // It comes level again by itself, if something has tilted it.
  void SetUpdateFaceEnabled(bool enabled) { keepsLevel = enabled; }
  // Twists its back towards where it goes, by up to 60 degrees. The animation undoes that in each frame.
  void UpdateBone();

  // For the next creature all is as new, but that it looks for the ground only if it has moved.
  void Reset();

  Ref<platform::CharacterCapsule> GetController() const { return capsule; }
  void SetControllerEnabled(bool enabled);
  float GetRadius() const { return capsule ? capsule->GetRadius() : 0; }
  float GetHeight() const { return capsule ? capsule->GetHeight() : 0; }
  void SetRadius(float radius);
  void SetBoxHeight(float height);  // its centre stays

  Vector3 GetHorizontalSpeed() const { return horizontalSpeed; }
  Vector3 GetMovement() const { return movement; }  // the speed of the last frame
  bool IsMoving() const { return movement.x != 0 || movement.z != 0; }
  bool HasCrashedWall() const;  // its capsule, in the last frame
  void ForgetWalls() { collisionFlags = 0; }
  bool IsSinking() const { return isSinkingDown; }
  float GetGroundHeight() const { return groundHeight; }  // when it last looked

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
  const float ownRadius, ownHeight;  // of the capsule, as the model brought it
};
