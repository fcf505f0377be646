#pragma once

#include "platform/core/object.h"
#include "platform/input/presses.h"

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
  A,
  S,
  D,
  Up,
  Down,
  Left,
  Right,
  Equals,
  Minus,
  KeypadPlus,
  KeypadMinus,
  // The keys of previews.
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
  bool WentDown(Key key) const { return keys.WentDown(static_cast<size_t>(key)); }
  bool IsHeld(Key key) const { return keys.IsHeld(static_cast<size_t>(key)); }
  bool WentUp(Key key) const { return keys.WentUp(static_cast<size_t>(key)); }

  // What the system around the client tells. The next frame finds it.
  void Press(Key key) { keys.Press(static_cast<size_t>(key)); }
  void Release(Key key) { keys.Release(static_cast<size_t>(key)); }

 private:
  void BeginFrame() { keys.BeginFrame(); }

  Presses<static_cast<size_t>(Key::Count)> keys;
};
}  // namespace platform
