#pragma once

#include <cstdint>

#include "platform/math/vector.h"
#include "platform/physics/character_capsule.h"

// Shakes the object that it sits on, along its own axes, as a row of `entity_shake` tells. It comes with the
// model. While it shakes, the capsule is off; in the end the object is where it would have been.
class ActorShake final : public platform::Component {
 public:
  int32_t id = 0;  // of the row

  // Anew, if it is still shaking.
  void StartShake();
  void InterruptShake();

 private:
  using Vector3 = platform::Vector3;

  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnDisabled() override { InterruptShake(); }

  void Shift(Vector3 newOffset);

  Vector3 amplitude;  // metres
  float period = 0;   // seconds
  float duration = 0;
  platform::Ref<platform::CharacterCapsule> capsule;
  bool isShaking = false;
  float startTime = 0;  // game time
  Vector3 offset;       // in the world, of the last frame
};
