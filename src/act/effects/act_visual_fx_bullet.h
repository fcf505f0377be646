#pragma once

#include "act/effects/act_visual_fx.h"
#include "proto/actdata/visual_fx_events.h"

// Flies to a place of the world, straight on the map and in an arc above it, and tells once of its arrival.
class ACTVisualFxBullet final : public ACTVisualFx {
 public:
  Vector3 targetPosition;
  float speed = 0;         // m/s; without any it stays where it is
  float acceleration = 0;  // upward
  float flyDelay = 0;      // until it sets out, once it plays
  bool faceToTarget = false;
  // Whether `speed` is that on the map, or that along the line from start to target.
  ACTCalcTargetLocation calcTargetLocation = ACTCalcTargetLocation::Auto;
  platform::Action<Vector3> callback;  // hears where it has arrived

 private:
  void OnSetVisualFXObject() override { FaceTarget(); }
  void OnPlay() override;
  void OnUpdate(float seconds) override;

  void FaceTarget() const;
  void Fly(float seconds);
  void Arrive();

  Vector3 start;
  float startSpeed = 0;  // upward
  float flightTime = 0;  // seconds, all of it and so far
  float flown = 0;
};
