#pragma once

#include <cstdint>
#include <vector>

#include "platform/picture/pass.h"

namespace platform {
// What the canvases of one sorting order show.
struct CanvasLayer {
  int32_t sortingOrder;
  std::vector<Draw> draws;
};

// All canvases that this camera shows, or with null those that lie on the screen, from the lowest up.
// `toView` leads from the world to the view.
std::vector<CanvasLayer> RecordCanvases(Ref<Camera> camera, const Matrix& toView);
}  // namespace platform
