#pragma once

#include "support/world_test.h"

namespace test {
// A world with a `BareDriver`, also after `Restart`. The first frame only starts the clock of `TimerHeap`: a
// test that waits for a real-time timer or a hand-off begins with `Step(0)`.
class GameTest : public WorldTest {
 protected:
  GameTest();

  void OnRestarted() override;
};
}  // namespace test
