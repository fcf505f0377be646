#pragma once

#include <cstdint>

// A place of a creature's skills, from 1 on. Which skill lies there can change. The buttons on the screen
// count in their own way.
enum class SkillSlot : int32_t { Own = 0 };  // `Own` is the one that the skill's record names
