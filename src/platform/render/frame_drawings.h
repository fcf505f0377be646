#pragma once

#include <memory>
#include <span>

#include "platform/render/material.h"
#include "platform/render/pose.h"

namespace platform {
// Something that is drawn without an object, for one frame.
struct FrameDrawing {
  std::shared_ptr<const Pose> pose;
  Matrix toWorld;
  Ref<Material> material;  // which a camera takes as it is when it draws
  int layer = 0;
};

// Whoever wants to be seen without an object adds drawings in each frame. Main thread only.
class FrameDrawings {
 public:
  static void Add(FrameDrawing drawing);
  // Those of this frame. The view is good until the next one is added.
  static std::span<const FrameDrawing> List();
};
}  // namespace platform
