#pragma once

#include <string>

#include "platform/input/keyboard.h"

namespace platform {
// A text with a caret, as the keys of a keyboard edit it.
struct EditedText {
  // Moves the caret, or erases a character. True if the text has changed.
  bool Strike(Key key);
  void Insert(char32_t character) { text.insert(caret++, 1, character); }

  std::u32string text;
  size_t caret = 0;  // the character before which it stands

 private:
  bool Erase(size_t place);
};
}  // namespace platform
