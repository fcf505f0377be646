#pragma once

#include <cstdint>

#include "platform/core/object.h"
#include "platform/math/color.h"

namespace platform {
class Material;
class SceneObject;
}  // namespace platform

// Down and up.
enum class GameTweenType : int32_t { SUB, ADD };

// Fades an object's first material once, and gives the object its own copy of that. It moves two values
// toward one target: the alpha of the base colour, and the inner alpha. The first of them says when it is
// over.
class GameTween final : public platform::Object {
 public:
  // The delay is on real time. `seconds` counts as 30 steps each, whatever the frame rate; with 0 or less the
  // first step ends the fade. Each step writes red, green and blue of `color`. Raises unless the object has a
  // mesh renderer with a material.
  GameTween(platform::SceneObject& object, float target, float delaySeconds, float seconds,
            platform::Color color, GameTweenType type);

  // Once the delay is over, it goes on from what the material holds now, whoever wrote that.
  void Step();

  bool isEnd = false;  // the target is reached, or the object or its material is gone

 private:
  void Begin() { hasBegun = true; }

  const platform::Ref<platform::SceneObject> object;
  const platform::Ref<platform::Material> material;
  const float target;
  const platform::Color color;
  const GameTweenType type;
  const float alphaStep;  // neither is negative
  const float innerAlphaStep;
  bool hasBegun = false;
};
