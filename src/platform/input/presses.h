#pragma once

#include <bitset>
#include <cstddef>

namespace platform {
// Keys or buttons, by number, as a frame finds them. One that was tapped between two frames went down, is
// held and went up in the second. Another number raises.
template <size_t Count> class Presses {
 public:
  bool WentDown(size_t index) const { return now.down.test(index); }
  bool IsHeld(size_t index) const { return now.held.test(index); }
  bool WentUp(size_t index) const { return now.up.test(index); }

  void Press(size_t index) {
    if (!next.held.test(index)) next.down.set(index);
    next.held.set(index);
  }
  void Release(size_t index) {
    if (next.held.test(index)) next.up.set(index);
    next.held.reset(index);
  }

  void BeginFrame() {
    now = next;
    now.held |= now.down;
    next.down.reset();
    next.up.reset();
  }

 private:
  struct State {
    std::bitset<Count> down, held, up;
  };

  State now;
  State next;
};
}  // namespace platform
