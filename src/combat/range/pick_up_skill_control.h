#pragma once

#include <cstdint>
#include <vector>

namespace platform {
struct Matrix;
}
class SkillRun;
enum class AimType : int32_t;

// The range on the ground inside which the player aims a skill. It belongs to one of his casts. There is one
// range at a time: whoever opens another takes away the one before.
struct PickUpSkillControl {
  // The sizes of a circle are in centimetres: how far it reaches, the radius of what is struck, and where
  // that is at first, to the east and to the north. Other types have no range.
  static void DrawPickUpByRangeType(const SkillRun& run, const platform::Matrix& source, AimType type,
                                    const std::vector<int32_t>& sizes);
  // The player has aimed: the place becomes his `pickUpSkillPosition`, and the server hears of it. If he
  // doesn't see the range yet, or no longer, nothing happens.
  static void ClosePickUpRange(const SkillRun& run);
  // Takes the range away without telling anybody.
  static void DropPickUpRange(const SkillRun& run);
};
