#pragma once

#include <cstdint>

#include "platform/core/object.h"

namespace platform {
class Graphic;

// Where a graphic that is drawn stands among all others: the greater ones lie over the smaller ones. Good
// until something in the scene changes.
class DrawOrder {
 public:
  explicit DrawOrder(Graphic& graphic);

  Graphic& GetGraphic() const { return *graphic; }

  // Orders by the canvases, and then by the tree, where children come after their parents.
  bool operator<(const DrawOrder& other) const;

 private:
  int32_t canvasOrder;
  Graphic* graphic;
};
}  // namespace platform
