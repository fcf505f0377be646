#pragma once

#include "platform/physics/physics.h"

// Tells where a body lands that was sent somewhere and bounces off a wall, and which way it then looks.
class RayRefectionInfo {
 public:
  using Vector3 = platform::Vector3;

  // The way, where it met the wall, and where the body was sent.
  void SetInfo(const platform::Ray& ray, const platform::Hit& hit, Vector3 target);

  Vector3 GetRayDirection() const { return Unit(castRay.direction); }
  Vector3 GetReflectionDirection() const;

  // Works out where the body lands. The two operations below tell of the last time.
  Vector3 CalcReflectPosition();
  Vector3 GetAvatarRotation() const { return avatarRotation; }  // a direction: back to the wall
  bool IsChangeAvatarModel() const { return criticalDistance < boundDistance; }  // far enough to turn

 private:
  platform::Ray castRay;
  platform::Hit raycastHit;
  Vector3 oldTargetPosition;
  float reboundRatio = 0.5f;      // how much of a bounce is left
  float criticalDistance = 0.1f;  // metres
  float boundDistance = 0;
  Vector3 avatarRotation;
};
