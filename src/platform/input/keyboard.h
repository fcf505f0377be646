#pragma once

#include <string_view>
#include <variant>
#include <vector>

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
  // Those that edit a text, as Left and Right do.
  Enter,
  Backspace,
  Delete,
  Home,
  End,
  Count,
};

// A character that was typed, or a key.
using Stroke = std::variant<char32_t, Key>;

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

  // What the player wrote since the last frame, in its order: typed characters, and keys as they went down or
  // were repeated.
  const std::vector<Stroke>& GetStrokes() const { return strokes; }

  // What the system around the client tells. The next frame finds it.
  void Press(Key key);
  void Release(Key key) { keys.Release(static_cast<size_t>(key)); }
  // A text in UTF-8, from whatever keyboard or clipboard. A line end in it counts as a stroke of Enter; other
  // control characters and broken bytes are left out.
  void Type(std::string_view text);

 private:
  void BeginFrame();

  Presses<static_cast<size_t>(Key::Count)> keys;
  std::vector<Stroke> strokes;
  std::vector<Stroke> nextStrokes;
};
}  // namespace platform
