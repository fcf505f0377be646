#pragma once

#include <cstddef>
#include <cstdint>

// What moves a creature.
enum class AccordingMode : int32_t {
  AccordingActor,   // whoever moves the model: the creature is where its model is
  AccordingEntity,  // the server: the model follows the creature's place
  AccordingStick,
  AccordingStickInSkill,
  AccordingMovement,
  AccordingPath,
  AccordingLine,
  AccordingDirection,
  AccordingAnimationClip,
  AccordingElevator,
  AccordingSteeringWheel,
  AccordingTouch,
  AccordingTouchInSkill,
  AccordingFly,
  AccordingGlide,
  AccordingSkill,
  AccordingPathFly,
  AccordingToDirection,
  AccordingJump,
};
inline constexpr size_t AccordingModeCount = 19;
