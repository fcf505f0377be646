#pragma once

#include "platform/math/vector.h"

namespace ui {
// Far off the screen, in units of the UI. What waits there to be shown again costs less than what is switched
// off and on.
constexpr platform::Vector3 HidePosition{-1000, -1400, 0};
}  // namespace ui
