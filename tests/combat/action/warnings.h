#pragma once

#include <fmt/format.h>

#include <string>

#include "graphics/effects/ground_marks.h"
#include "platform/scene/scene.h"
#include "platform/scene/transform.h"

namespace combat {
// For how long the ground is red, where, and which way that faces: "2.0 s at 1.0 0.1 5.0, to 0 1".
inline std::string SeeWarning() {
  std::string seen;
  for (const auto& mark : platform::Scenes::FindAll<graphics::ScaledMark>()) {
    const platform::Transform& transform = mark->GetTransform();
    const platform::Vector3 place = transform.GetPosition(), face = transform.GetForward();
    if (mark->hasAnimation)
      seen += fmt::format("{:.1f} s at {:.1f} {:.1f} {:.1f}, to {:.0f} {:.0f}", mark->duration, place.x,
                          place.y, place.z, face.x, face.z);
  }
  return seen;
}
}  // namespace combat
