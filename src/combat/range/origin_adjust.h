#pragma once

#include <cstdint>
#include <vector>

#include "combat/data/item_of.h"
#include "config/lookups/units.h"
#include "platform/math/quaternion.h"
#include "platform/math/vector.h"

// How the tables move a shape away from its source, and then turn it.
struct OriginAdjust {
  // Centimetres forward, to the right and up, and degrees to the right. What is missing counts as 0.
  explicit OriginAdjust(const std::vector<int32_t>& values) {
    const auto get = [&](size_t place) { return static_cast<float>(ItemOf(values, place)); };
    offset = platform::Vector3{get(1), get(2), get(0)} / config::CmPerMetre;
    turn = platform::Quaternion::AngleAxis(get(3), platform::Vector3::Up);
  }

  platform::Vector3 offset;  // in metres, as seen from the source
  platform::Quaternion turn;
};
