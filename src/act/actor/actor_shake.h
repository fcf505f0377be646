#pragma once

#include <cstdint>

#include "platform/math/vector.h"
#include "platform/physics/character_capsule.h"

// Shakes its object along the object's own axes, as a row of the table `entity_shake` tells. The capsule is
// off meanwhile. Afterwards the object is where it would be without the shake. Models bring this component
// along.
class ActorShake final : public platform::Component {
 public:
  int32_t id = 0;  // of the row

  // Begins anew if the object still shakes.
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
  double startTime = 0;  // game time
  Vector3 offset;        // what the last frame added to the place in the world
};
