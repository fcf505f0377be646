#pragma once

#include <cstdint>
#include <vector>

namespace platform {
struct Matrix;
}
class SkillRun;

// The range on the ground inside which the player aims a skill. It belongs to a cast of his. Not built yet.
struct PickUpSkillControl {
  static void DrawPickUpByRangeType(const SkillRun& run, const platform::Matrix& source, int32_t type,
                                    const std::vector<int32_t>& sizes);
  static void ClosePickUpRange(const SkillRun& run);
};
