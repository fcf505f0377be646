#pragma once

#include <string_view>

namespace platform {
// What the player moves two ways, by name, from -1 to 1. The built-in text "axes" tells what moves each: in a
// line its name, the keys of its lower end and those of its upper end, with tabs between the three; or its
// name and "Wheel", of which a notch counts 0.1.
struct Axes {
  // In this frame. Raises for an unknown name.
  static float Get(std::string_view name);
};
}  // namespace platform
