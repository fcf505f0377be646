#pragma once

#include <string>

#include "platform/math/color.h"
#include "platform/render/sprite.h"

namespace platform {
enum class TransitionMode { None, Colors, Sprites, Animation };

template <class Look> struct StateLooks { Look normal, highlighted, pressed, disabled; };

// How a control shows its state. The mode says which of the looks count.
struct Transition {
  TransitionMode mode = TransitionMode::Colors;
  StateLooks<Color> colors{Color::White, Color::White, Color::White, Color::White};
  float colorMultiplier = 1;
  float fadeSeconds = 0.1f;
  StateLooks<Ref<Sprite>> sprites;   // null leaves the sprite of the image
  StateLooks<std::string> triggers;  // of the animator
};
}  // namespace platform
