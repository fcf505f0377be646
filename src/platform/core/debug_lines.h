#pragma once

#include <span>

#include "platform/math/color.h"
#include "platform/math/vector.h"

namespace platform {
struct DebugLine {
  Vector3 from;
  Vector3 to;
  Color color;
  float seconds;   // of game time; with 0 it shows for one frame
  double drawnAt;  // game time
};

void DrawDebugLine(Vector3 from, Vector3 to, Color color, float seconds = 0);
// The lines that show now. The view is good until the next line is drawn.
std::span<const DebugLine> DebugLines();
}  // namespace platform
