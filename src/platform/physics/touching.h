#pragma once

#include "platform/physics/solids.h"

namespace platform {
// True if the two have a point in common. A solid with an inside also touches all that lies there.
bool AreTouching(const Solid& one, const Solid& other);
}  // namespace platform
