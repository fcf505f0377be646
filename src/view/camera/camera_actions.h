#pragma once

#include "platform/scene/component.h"
#include "platform/scene/transform.h"

// Lets a developer try a change of the camera by hand. The main camera has one of each.
class CameraAction : public platform::Component {
 public:
  using Vector3 = platform::Vector3;
  using Target = platform::Ref<platform::Transform>;

  bool run = false;    // switched on, the action runs once
  bool reset = false;  // switched on, brings back the everyday camera, and goes off again

 private:
  void OnFrame() override;
  virtual void Run() const = 0;

  bool isRunning = false;
};

// Angles are degrees, durations seconds.
class RotateCamera final : public CameraAction {
 public:
  Target target;
  Vector3 rotation;
  float distance = -1;
  float rotationDuration = 0;
  float rotationAccelerateRate = 0;
  float distanceDuration = 0;

 private:
  void Run() const override;
};

class MoveCamera final : public CameraAction {
 public:
  Vector3 rotation;
  float rotationDuration = 0;
  float rotationAccelerateRate = 0;
  Vector3 position{-1, -1, -1};
  float positionDuration = 0;

 private:
  void Run() const override;
};

class CameraLookAt final : public CameraAction {
 public:
  Target target;
  float rotationDuration = 0;
  float rotationMinSpeed = 0;
  Vector3 targetPosition{-1, -1, -1};
  float positionDuration = 0;

 private:
  void Run() const override;
};
