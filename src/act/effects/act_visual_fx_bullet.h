#pragma once

#include "act/effects/act_visual_fx.h"
#include "proto/actdata/visual_fx_events.h"

// An effect that flies to a place of the world: straight on the map, and in an arc above it. It strikes
// nobody.
class ACTVisualFxBullet final : public ACTVisualFx {
 public:
  Vector3 targetPosition;
  float speed = 0;  // m/s; at 0 the bullet stays where it is
  // m/s², downward, as gravity: the higher, the higher the arc. At half time the bullet is
  // `acceleration * flightTime² / 8` above the straight line from start to target.
  float acceleration = 0;
  float flyDelay = 0;         // seconds from the beginning of the effect to the start of the flight
  bool faceToTarget = false;  // otherwise the bullet looks along its way
  // `Auto`: `speed` is the speed on the map. `Custom`: it is that along the line from start to target.
  ACTCalcTargetLocation calcTargetLocation = ACTCalcTargetLocation::Auto;
  platform::Action<Vector3> callback;  // runs once, on arrival, with the target's place

 private:
  void OnSetVisualFXObject() override { FaceTarget(); }
  void OnPlay() override;
  void OnUpdate(float seconds) override;

  void FaceTarget() const;
  void Fly(float seconds);
  void Arrive();

  Vector3 start;
  float startSpeed = 0;  // m/s, upward
  float flightTime = 0;  // seconds from start to arrival
  float flown = 0;       // seconds so far
};
