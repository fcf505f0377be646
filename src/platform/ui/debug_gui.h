#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/event.h"
#include "platform/math/rect.h"
#include "platform/text/edited_text.h"

namespace platform {
// What developers see over all else: buttons, texts and fields for a line. Nobody keeps them. Whoever has
// some draws them in each frame anew, and hears in the same call what was done with them.
//
// Places are pixels from the upper left corner of the screen, to the right and down.
class DebugGui final : public Object {
 public:
  static constexpr float FontSize = 14;

  static DebugGui& Instance();
  DebugGui();

  // Late in each frame. What follows works only inside.
  Event<> drawing;

  // True if it was clicked.
  bool Button(Rect place, std::string_view caption);
  void Text(Rect place, std::string_view text);
  // A click on the field gives it the focus, and one elsewhere takes that away, as does a frame without the
  // field. While it has the focus, the player's keyboard writes `text`. `onKey` hears of each key in its
  // turn.
  void TextField(std::string_view name, Rect place, std::string& text,
                 const std::function<void(Key key)>& onKey);

  // The height that a text takes. Lines aren't wrapped.
  static float HeightOf(std::string_view text);

  // These tell of what was drawn last, in this frame or the one before.
  enum class Kind { Button, Text, Field };
  struct Element {
    Kind kind;
    Rect place;
    std::string text;  // with the caret of a field that has the focus
  };
  const std::vector<Element>& GetElements() const { return elements; }
  bool Covers(Vector2 pixel) const;  // from the lower left corner, as those of pointers
  bool HasFocus() const { return !focused.empty(); }

 private:
  void Draw();
  bool IsClicked(Rect place) const;
  void Write(std::string& text, const std::function<void(Key key)>& onKey);

  std::vector<Element> elements, drawn;  // of the last frame, and of the one that is being drawn
  Vector2 pressed;                       // where the mouse went down
  std::string focused;                   // the name of that field; empty if none has the focus
  bool isFocusDrawn = false;             // in this frame
  EditedText edited;                     // its text
};
}  // namespace platform
