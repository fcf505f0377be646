#pragma once

#include <memory>

#include "platform/math/color.h"
#include "platform/render/renderer.h"

namespace platform {
// A strip between pairs of points of the world. One sees it from both sides. Its middle faces the camera, and
// its edges turn away like those of a round beam, so that its glow is soft.
class Ribbon {
 public:
  // From the camera at work to a point. Without one it looks from above.
  static Vector3 ViewOf(Vector3 point);

  // The strip goes on to here from the pair before, or a new one begins.
  void Add(Vector3 low, Vector3 high, Color color, bool goesOn);
  // The shape of all that was added.
  Figure GetFigure() const;

 private:
  const std::shared_ptr<Geometry> geometry = std::make_shared<Geometry>();
};
}  // namespace platform
