#pragma once

#include "act/effects/act_visual_fx.h"

// An effect that flies straight at a character, wherever that goes. It may bring a blow, which lands on
// arrival.
class ACTVisualFxTracer final : public ACTVisualFx {
 public:
  Ref<Transform> target;
  Vector3 targetOffset;         // in the axes of the world
  float speed = 0;              // m/s
  platform::Action<> callback;  // runs once, on arrival, and never if the target goes before

  bool IsOn(const platform::SceneObject& object) const override;

 private:
  void OnUpdate(float seconds) override;
  // A tracer with a callback goes on after its duration, since a blow may wait for its arrival.
  bool PlaysOn() const override { return callback && !isLost && speed > 0; }
  void Arrive();

  bool isLost = false;  // the target has gone; its model may come back as somebody else
};
