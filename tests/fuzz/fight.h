#pragma once

namespace fuzz {
// The two of `ServerMessages`: the player casts the skill that those tell of, at a monster.
struct Fight {
  static void SetUp();
  // Whoever has left comes back, and the skill runs. The models need some frames.
  static void GoOn();
};
}  // namespace fuzz
