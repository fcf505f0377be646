#pragma once

#include <bitset>
#include <cstddef>

#include "platform/core/object.h"

namespace platform {
enum class Key {
  Escape,  // a phone's back key, too
  // The controls of a desktop.
  Digit1,
  Digit2,
  Digit3,
  Digit4,
  Q,
  W,
  E,
  R,
  Equals,
  Minus,
  KeypadPlus,
  KeypadMinus,
  // Those of previews.
  Space,
  J,
  Count,
};

// The keys as a frame finds them. Main thread only.
class Keyboard final : public Object {
 public:
  static Keyboard& Instance();
  Keyboard();

  // In this frame. All three are true of a key that was tapped since the last one, and raise for a number
  // that names none.
  bool WentDown(Key key) const { return now.down.test(Index(key)); }
  bool IsHeld(Key key) const { return now.held.test(Index(key)); }
  bool WentUp(Key key) const { return now.up.test(Index(key)); }

  // What the system around the client tells. The next frame finds it.
  void Press(Key key);
  void Release(Key key);

 private:
  using Keys = std::bitset<static_cast<size_t>(Key::Count)>;
  struct State {
    Keys down, held, up;
  };

  static size_t Index(Key key) { return static_cast<size_t>(key); }
  void BeginFrame();

  State now;
  State next;
};
}  // namespace platform
