#pragma once

#include <optional>

#include "platform/physics/physics.h"

class ACTActor;

// Shortens the way of a body that is sent somewhere, so that it stops in front of walls. One cast goes along
// its middle, and a ray along each side.
struct WallCheck {
  struct Result {
    platform::Vector3 target;
    bool isShortened = false;
    platform::Ray middle;                    // the cast along the middle,
    std::optional<platform::Hit> wall = {};  // and what that has met
  };

  Result Run(const ACTActor& actor, platform::Vector3 target) const;

  platform::LayerMask layers = 0;
  float middleRadius = 0;  // of the ball that is cast along the middle; 0 casts a ray
  float slack = 0;         // metres by which the body stops earlier
};
