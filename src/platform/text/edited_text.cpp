/*
 * Moves a caret through a text and erases beside it; Home and End stay within the caret's line.
 */
#include "platform/text/edited_text.h"

#include <algorithm>

namespace platform {
bool EditedText::Strike(Key key) {
  switch (key) {
    case Key::Left: caret -= caret > 0; return false;
    case Key::Right: caret += caret < text.size(); return false;
    // Without a line break before the caret, `rfind` gives npos, and adding 1 wraps to 0.
    case Key::Home: caret = std::u32string_view(text).substr(0, caret).rfind(U'\n') + 1; return false;
    case Key::End: caret = std::min(text.find(U'\n', caret), text.size()); return false;
    // At caret 0 this wraps to the largest number, which `Erase` turns down.
    case Key::Backspace: return Erase(caret - 1);
    case Key::Delete: return Erase(caret);
    default: return false;
  }
}

bool EditedText::Erase(size_t place) {
  if (place >= text.size()) return false;
  text.erase(place, 1);
  caret = place;
  return true;
}
}  // namespace platform
