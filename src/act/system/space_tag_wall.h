#pragma once

#include <cstdint>

#include "platform/scene/component.h"

// Marks a wall of a scene.
class SpaceTagWall final : public platform::Component {
 public:
  int32_t TypeID = 0;
};
