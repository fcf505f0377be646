#pragma once

#include "platform/math/color.h"
#include "platform/math/matrix.h"
#include "platform/math/rect.h"
#include "platform/scene/component.h"
#include "platform/scene/layers.h"

namespace platform {
// What it sees is drawn only when somebody asks for a picture.
class Camera final : public Component {
 public:
  // From its own space (x right, y up, z forward) to the view, where x, y and z lie between -w and w.
  // `aspect` is the width of the view by its height.
  Matrix GetProjection(float aspect) const;
  // From the world to its own space. Its scale does not count.
  Matrix GetWorldToCamera() const;

  bool isMain = false;        // seen below all other cameras
  Rect viewport{0, 0, 1, 1};  // the part of the screen that it fills, in fractions of that
  float fieldOfView = 60;     // degrees from bottom to top
  float nearPlane = 0.3f;     // metres
  float farPlane = 1000;
  Color background = Color::Black;
  LayerMask layers = ~0;
};
}  // namespace platform
