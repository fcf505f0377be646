#pragma once

#include "platform/physics/solids.h"

namespace platform {
// They have a point in common. What has an inside also touches all that lies there.
bool AreTouching(const Solid& one, const Solid& other);
}  // namespace platform
