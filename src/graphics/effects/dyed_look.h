#pragma once

#include "platform/picture/look.h"

namespace graphics {
// Lit cloth. Where it is painted in pure red, green or blue, it takes one of the three tints of its material.
platform::Look DyedLook(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace graphics
