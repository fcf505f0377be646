#pragma once

#include "foundation/system/engine_prop_utils.h"
#include "platform/scene/transform.h"

// Spins its object until a script switches `isTweening` off.
class XSimpleRotation final : public platform::Component {
 public:
  using Vector3 = platform::Vector3;

  // Begins with the angles `from`, at the pace that comes to `to` after that time, and goes on beyond. A
  // duration of 0 changes nothing.
  void SetFromToRotation(Vector3 from, Vector3 to, float seconds) {
    if (seconds == 0) return;
    anglesPerSecond = (to - from) / seconds;
    isTweening = true;
    Show(from);
  }

  bool isTweening = false;

 private:
  void OnFrame() override {
    if (isTweening) Show(angles + anglesPerSecond * EnginePropUtils::Instance().deltaTime);
  }
  void Show(Vector3 newAngles) {
    angles = newAngles;
    GetTransform().SetEulerAngles(angles);
  }

  Vector3 angles, anglesPerSecond;  // degrees, of the world
};
