#pragma once

#include <cstdint>
#include <optional>

#include "platform/core/delegate.h"
#include "platform/math/vector.h"
#include "platform/scene/component.h"

// Lets the model of something that was dropped fly to its place, and end with its entity once that is picked
// up.
class StaticModel final : public platform::Component {
 public:
  // Makes it as new for the next entity.
  void Renew();

  // Throws it from `start` to `destination`, which is taken to be as high. The angle is that between its way
  // and the vertical, in degrees, and `gravity` is in m/s^2. A throw that cannot reach the place ends in the
  // next frame.
  void Bounce(platform::Vector3 start, platform::Vector3 destination, platform::Action<> onEnd, float angle,
              float gravity);
  // Ends the entity that has this model as soon as no throw is under way.
  void FlyToEntity(uint32_t ownerEntityId) { pickedUpEntityId = ownerEntityId; }

 private:
  struct Flight {
    platform::Action<> onEnd;
    platform::Vector3 velocity = {};
    float gravity = 0;
    float secondsLeft = 0;
  };

  void OnFrame() override;

  std::optional<platform::Vector3> ownScale;  // as it was loaded
  std::optional<Flight> flight;
  std::optional<uint32_t> pickedUpEntityId;
};
