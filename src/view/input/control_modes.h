#pragma once

#include <cstdint>

// How the mouse steers. The number is that of the button that taps, and that turns the camera when dragged.
enum class MouseClickMode : uint8_t { LoLMode = 0, WebPlayerMode = 1 };

// The keys of the four skills. Other numbers count as the first.
enum class SkillKeyMode : uint8_t { Number = 1, QWER = 2 };

namespace view {
// What the player has chosen, or else what suits his platform.
MouseClickMode GetMouseClickMode();
SkillKeyMode GetSkillKeyMode();
}  // namespace view
