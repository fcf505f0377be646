#pragma once

#include <cstdint>
#include <vector>

namespace platform {
struct Matrix;
}
class SkillRun;

// The range on the ground inside which the player aims a skill. It belongs to a cast of his, and there is
// one at a time: who opens another takes away the one before.
struct PickUpSkillControl {
  // A type of 1 is a circle. Its sizes are in centimetres: how far it reaches, the radius of what is struck,
  // and where that is at first, to the east and to the north. There is no other type.
  static void DrawPickUpByRangeType(const SkillRun& run, const platform::Matrix& source, int32_t type,
                                    const std::vector<int32_t>& sizes);
  // He has aimed: the place is his `pickUpSkillPosition`, and the server hears of it. If he hasn't seen the
  // range yet, or no longer, nothing happens.
  static void ClosePickUpRange(const SkillRun& run);
  // It goes, and nobody hears of it.
  static void DropPickUpRange(const SkillRun& run);
};
