#pragma once

#include "platform/math/rect.h"
#include "platform/scene/component.h"

namespace platform {
// Nothing is drawn yet, so what it is told is only kept.
class Camera final : public Component {
 public:
  Rect viewport{0, 0, 1, 1};  // the part of the screen that it fills, in fractions of that
};
}  // namespace platform
