#pragma once

#include "view/camera/base_camera_motion.h"

// Keeps the player and the target that he has locked on in view. The camera turns around what it follows, so
// that the locked target stays on the screen and away from its sides, and looks down less steeply the higher
// that target is.
class TwoTargetMotion final : public BaseCameraMotion {
 public:
  explicit TwoTargetMotion(VornMainCamera& mainCamera);

  CameraMotionType GetCameraType() const override { return CameraMotionType::TWO_TARGET; }
  // Begins with the camera's angles, and at once at the distance of the record.
  void Start() override;
  void OnUpdate() override;
  void Stretch(float offset, float speed, float duration) override;

  // Where the two stood on the screen, in pixels, before the last step; z is the depth in metres.
  platform::Vector3 lockPointSP;
  platform::Vector3 playerViewSP;

 private:
  using Vector3 = platform::Vector3;

  struct Params {
    float sideRate;       // degrees per second, for each pixel into the band at a side
    float tiltRate;       // how much a target above or below changes the pitch
    float minPitch;       // degrees
    float maxPitch;       // degrees
    float offScreenRate;  // per second: the part of the angle to the target by which the view turns
    float nearRate;       // the same, for a target between camera and player
    // For a target behind the player, by the angle between it and the view.
    float fullTurnAngle;  // degrees; from there on the view turns along at the full rate
    float turnRate;
    float backTurnAngle;  // degrees; below that the view turns the other way
    float backTurnRate;
  };

  // Where to turn: 1 is right, -1 left. The sum of all signs decides, so a flicker changes nothing, and after
  // a long turn one way the view is slow to turn back.
  class Side {
   public:
    int Next(int sign);

   private:
    int sum = 0;
  };

  struct Stretching {
    float goal = 0;  // metres
    float speed = 0;
    double endTime = 0;  // real time
    float offset = 0;    // what it has reached
  };

  static Params ReadParams();
  void StepStretch();
  void KeepInView(Vector3 player, Vector3 lockPoint);
  float TurnSpeed(Vector3 toLock);
  float TurnTowards(Vector3 toLock, Side& side, float rate) const;
  float TurnAlong(Vector3 toLock);
  float TurnAlongRate(float angle) const;
  float Tilt(Vector3 toLock) const;

  const Params params;
  Vector3 rotation;
  float distance = 0;
  Stretching stretch;
  Vector3 lastToLock;  // from the player to the locked target; zero until the first step
  Side offScreen;
  Side near;
  Side far;
};
