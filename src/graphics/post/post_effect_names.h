/*
 * Holds names for the post effects, each filled from a numbered text on construction.
 */
#pragma once

#include <string>

#include "foundation/text/a10001.h"

namespace graphics {
struct PostEffectNames : foundation::Names<PostEffectNames> {
  const std::string PostEffect = Text(10065), ScreenWhite = Text(569);  // shaders
  const std::string ScreenDarkFocusCamera = Text(10066);
};
}  // namespace graphics
