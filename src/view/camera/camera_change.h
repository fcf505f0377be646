#pragma once

#include <cstdint>
#include <optional>

#include "platform/scene/transform.h"

// How a motion shall begin. What is left out stays as the last motion has left it.
struct CameraChange {
  using Vector3 = platform::Vector3;
  using Target = platform::Ref<platform::Transform>;

  Target target = nullptr;  // null keeps the last one
  std::optional<Target> lockTarget = {};
  // In degrees; `VornMainCamera::CURRENT_ROTATION` stands for those that the camera has.
  std::optional<Vector3> angles = {};
  bool increment = false;           // the angles are added to those that the camera has
  std::optional<float> pitch = {};  // in place of angles, and without a change of the camera's `GetRotationX`

  std::optional<float> rotationDuration = {};
  std::optional<float> rotationAccelerateRate = {};
  std::optional<float> rotationMinSpeed = {};
  std::optional<float> distance = {};
  std::optional<float> distanceDuration = {};
  std::optional<float> faceHeight = {};
  std::optional<Vector3> position = {};  // for motions that turn around nothing
  std::optional<float> positionDuration = {};
  std::optional<uint32_t> targetId = {};

  std::optional<bool> ignoreTimeScale = {};
  std::optional<bool> keepTouchesScale = {};
};
