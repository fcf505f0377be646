#pragma once

#include "platform/picture/look.h"

namespace graphics {
// The steps of the shader that `PostEffect` takes, by their numbers.
enum PostEffectPass { Composite = 0, Prefilter = 1, FirstDown = 3, FurtherDown = 5, Up = 6, Glow = 8 };

// The glow is made in linear light, and `Composite` lays it over the picture.
platform::Look PostEffectLook(const platform::Draw& draw, const platform::Pass& pass);
}  // namespace graphics
