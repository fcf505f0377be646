#pragma once

#include "platform/scene/transform.h"
#include "ui/tween/tween.h"

// Moves its object in the space of the parent.
class VUzidObjectTweenPosition final : public ui::EasedTween<platform::Vector3> {
 public:
  VUzidObjectTweenPosition() : EasedTween({.tellsOfTurns = false}) {}

  // Who stops it lets the scripts' guide know that the object has arrived. An end of its own doesn't.
  void SetTweening(bool on);

  platform::Vector3 GetValue() const override { return GetTransform().GetLocalPosition(); }
  void SetValue(platform::Vector3 place) override { GetTransform().SetLocalPosition(place); }
};

enum class DirectionMode : int32_t { All = 0, Only_X = 1, Only_Y = 2, Only_Z = 3 };

// Makes its object larger or smaller, by one factor.
class VUzidObjectTweenScale final : public ui::EasedTween<float> {
 public:
  DirectionMode directionMode = DirectionMode::All;  // the axes that it changes, also of later starts

  // The scale along x, whatever the axes.
  float GetValue() const override { return GetTransform().GetLocalScale().x; }
  void SetValue(float factor) override;
};

// Turns its object in the world. The angles may pass a full turn.
class VUzidObjectTweenRotation final : public ui::SteadyTween<platform::Vector3> {
 public:
  VUzidObjectTweenRotation() : SteadyTween({.needsDuration = true, .tellsBeforeTheEnd = true}) {}

  platform::Vector3 GetValue() const override { return GetTransform().GetEulerAngles(); }
  void SetValue(platform::Vector3 angles) override { GetTransform().SetEulerAngles(angles); }
};

// Changes the size delta of its rectangle, in half the duration that it is given.
class VUzidObjectTweenSizeDelta final : public ui::SteadyTween<platform::Vector2> {
 public:
  VUzidObjectTweenSizeDelta() : SteadyTween({.stepsPerFrame = 2}) {}

  platform::Vector2 GetValue() const override;
  void SetValue(platform::Vector2 size) override;
};
