/*
 * Lets callers draw buttons, texts and fields anew in each frame and answers them from the mouse
 * and keyboard state of that same frame. Draw raises the event in which they call in, and gathers
 * their elements in a second list that replaces the public one at the end. Until then Covers and
 * GetElements tell of the frame before. The focus is only a name, which is dropped when no field
 * with it was drawn.
 */
#include "platform/ui/debug_gui.h"

#include <algorithm>

#include "platform/core/display.h"
#include "platform/core/singleton.h"
#include "platform/data/utf8.h"
#include "platform/input/mouse.h"
#include "platform/scene/frame.h"
#include "platform/ui/pointers.h"

namespace platform {
namespace {
constexpr float LineHeight = 1.2f;  // of the font size

// Pointers count y from the bottom, places from the top: on a screen 600 high, a y of 590 becomes
// 10.
Vector2 FromTop(Vector2 pixel) { return {pixel.x, static_cast<float>(Display::Instance().height) - pixel.y}; }
}  // namespace

DebugGui& DebugGui::Instance() { return Singleton<DebugGui>(); }

DebugGui::DebugGui() {
  Mouse::Instance();  // from now on it takes part in frames, and so does the keyboard
  Keyboard::Instance();
  Frame::At(FrameStep::Rendering).Add<&DebugGui::Draw>(this);
}

void DebugGui::Draw() {
  const Mouse& mouse = Mouse::Instance();
  if (mouse.WentDown(0)) {
    pressed = FromTop(mouse.GetPosition());
    focused.clear();  // until a field finds that it was meant
  }
  drawn.clear();
  isFocusDrawn = false;
  drawing.Raise();
  // A field that is no longer drawn must not hold the focus, or HasFocus would stay true with
  // nothing to type into.
  if (!isFocusDrawn) focused.clear();
  elements.swap(drawn);
}

bool DebugGui::IsClicked(Rect place) const {
  const Mouse& mouse = Mouse::Instance();
  // Both ends of the click must lie in the place as it is given now, in the frame of the release.
  return mouse.WentUp(0) && place.Contains(pressed) && place.Contains(FromTop(mouse.GetPosition()));
}

bool DebugGui::Button(Rect place, std::string_view caption) {
  drawn.push_back({Kind::Button, place, std::string(caption)});
  return IsClicked(place);
}

void DebugGui::Text(Rect place, std::string_view text) {
  drawn.push_back({Kind::Text, place, std::string(text)});
}

// The name must not be empty, as an empty `focused` means that no field has the focus. Two fields
// of one name in a frame would both take the strokes.
void DebugGui::TextField(std::string_view name, Rect place, std::string& text,
                         const std::function<void(Key key)>& onKey) {
  if (Mouse::Instance().WentDown(0) && place.Contains(pressed)) {
    focused = name;
    Pointers::Instance().Select(nullptr);  // no other field hears the keyboard any more
  }
  std::string shown = text;
  if (focused == name) {
    isFocusDrawn = true;
    Write(text, onKey);
    const std::u32string_view all = edited.text;
    // With the caret at 1, "abc" is shown as "a|bc"; the caller's text never contains the bar.
    shown = ToUtf8(all.substr(0, edited.caret)) + "|" + ToUtf8(all.substr(edited.caret));
  }
  drawn.push_back({Kind::Field, place, std::move(shown)});
}

// Whoever draws the field may change its text, also while he hears of a key.
void DebugGui::Write(std::string& text, const std::function<void(Key key)>& onKey) {
  // Takes over the caller's text if it differs, with the caret at its end. Equal text leaves the
  // caret where the player put it.
  const auto follow = [&] {
    if (ToUtf8(edited.text) == text) return;
    edited.text = ToCharacters(text);
    edited.caret = edited.text.size();
  };
  follow();
  for (const Stroke& stroke : Keyboard::Instance().GetStrokes()) {
    if (const char32_t* const character = std::get_if<char32_t>(&stroke)) {
      edited.Insert(*character);
    } else {
      edited.Strike(std::get<Key>(stroke));
    }
    // The text is written back before `onKey`, which thus sees the effect of this key. If it
    // clears the text, `follow` takes that over, and the next character starts from nothing.
    text = ToUtf8(edited.text);
    if (const Key* const key = std::get_if<Key>(&stroke)) onKey(*key);
    follow();
  }
}

float DebugGui::HeightOf(std::string_view text) {
  // Two lines take 2 * 1.2 * 14 = 33.6 pixels; an empty text still counts as one line.
  return static_cast<float>(std::ranges::count(text, '\n') + 1) * LineHeight * FontSize;
}

bool DebugGui::Covers(Vector2 pixel) const {
  return std::ranges::any_of(elements,
                             [&](const Element& element) { return element.place.Contains(FromTop(pixel)); });
}
}  // namespace platform
