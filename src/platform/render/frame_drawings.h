#pragma once

#include <memory>
#include <vector>

#include "platform/render/material.h"
#include "platform/render/pose.h"
#include "platform/scene/component.h"

namespace platform {
// Something that is drawn without an object, for one frame.
struct FrameDrawing {
  std::shared_ptr<const Pose> pose;
  Matrix toWorld;
  Ref<Material> material;  // which a camera takes as it is once all have been listed
  int layer = 0;
};

// The base of components that show more than renderers do. They are asked only when somebody looks, so a
// frame without a picture costs nothing.
class FrameDrawer : public Component {
 public:
  virtual void ListDrawings(std::vector<FrameDrawing>& drawings) const = 0;
};

struct FrameDrawings {
  // What all of them show now.
  static std::vector<FrameDrawing> List();
};
}  // namespace platform
