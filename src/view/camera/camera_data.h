#pragma once

#include <cstdint>

#include "platform/scene/transform.h"

enum class CameraMotionType : uint8_t {
  NONE,
  ROTATION_TARGET,
  ROTATION_POSITION,
  TARGET_POSITION,
  TWO_TARGET,
  LOOK_AT_FORWARD,
  ROTATION_PK_TARGET,
  TWO_TARGET_PLUS,
  DRAG_SKILL,
  FACE_TARGRT,
  FIXED_ANGLE,
  CLOSE_UP,
  BONE_ANIMATION,
};

// What drives the camera. Nothing uses the last one.
enum class CameraAccordingMode : uint8_t { AccordingMotion, AccordingAnimation, AccordingAR };

// What all motions of a camera share: each begins with what the last one has left here.
struct CameraData {
  // For a target that is gone, where it was last followed to.
  platform::Vector3 GetTargetPosition() const { return target ? target->GetPosition() : focusPoint; }

  platform::Ref<platform::Transform> target;      // what the camera follows or looks at
  platform::Ref<platform::Transform> lockTarget;  // the second target, which it keeps in view
  platform::Vector3 focusPoint;      // what the camera turns around, on its way to the target; zero at first
  platform::Vector3 targetRotation;  // degrees
  float rotationDuration = 0;        // seconds; 0 is at once, here and below
  float rotationAccelerateRate = 0;  // the part of that in which it speeds up, and again slows down
  float rotationMinSpeed = 0;        // degrees per second
  float targetDistance = 0;
  float distanceDuration = 0;
  platform::Vector3 targetPosition;
  float positionDuration = 0;
  float height = 0;                                 // how far above the focus point the camera looks
  float faceHeight = 0;                             // how far above a face it stands in a talk
  uint32_t targetId = 0;                            // the entity whose animation carries the camera
  platform::Ref<platform::Transform> animatedBone;  // the bone of its model to which the camera holds on
};
