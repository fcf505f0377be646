#pragma once

#include <cstdint>
#include <tuple>

#include "platform/core/object.h"

namespace platform {
class Camera;
class Canvas;
class Graphic;

// Where a graphic that is drawn stands among all others: the greater ones lie over the smaller ones. Good
// until something in the scene changes.
class DrawOrder {
 public:
  explicit DrawOrder(Graphic& graphic);

  Graphic& GetGraphic() const { return *graphic; }
  int32_t GetSortingOrder() const { return sortingOrder; }  // of its canvas

  // Orders by the cameras, of which the screen shows one over the other, and over them all the canvases
  // without one; then by the canvases; and then by the tree, where children come after their parents.
  bool operator<(const DrawOrder& other) const;

 private:
  // Those of the main camera lie lowest, and those of the youngest camera highest.
  using CameraPlace = std::tuple<bool, bool, int32_t>;
  static CameraPlace GetPlace(Ref<Camera> camera);

  DrawOrder(Graphic& graphic, const Canvas& canvas);

  CameraPlace cameraPlace;
  int32_t sortingOrder;
  Graphic* graphic;
};
}  // namespace platform
