#pragma once

#include "act/effects/act_visual_fx.h"

// Flies straight after a target, wherever that goes, and tells once when it has reached it.
class ACTVisualFxTracer final : public ACTVisualFx {
 public:
  Ref<Transform> target;
  Vector3 targetOffset;  // in the axes of the world
  float speed = 0;       // m/s
  platform::Action<> callback;

  bool IsOn(const platform::SceneObject& object) const override;

 private:
  void OnUpdate(float seconds) override;
  // Whoever waits for it, as a blow does, would wait for ever.
  bool PlaysOn() const override { return callback && !isLost && speed > 0; }
  void Arrive();

  bool isLost = false;  // its target has gone, and may come back as somebody else
};
