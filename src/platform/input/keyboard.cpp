#include "platform/input/keyboard.h"

#include <optional>

#include "platform/core/singleton.h"
#include "platform/data/utf8.h"
#include "platform/scene/frame.h"

namespace platform {
namespace {
bool IsControl(char32_t character) { return character < ' ' || (character >= 0x7F && character < 0xA0); }
}  // namespace

Keyboard& Keyboard::Instance() { return Singleton<Keyboard>(); }

Keyboard::Keyboard() { Frame::At(FrameStep::Input).Add<&Keyboard::BeginFrame>(this); }

void Keyboard::Press(Key key) {
  keys.Press(static_cast<size_t>(key));
  nextStrokes.emplace_back(key);
}

void Keyboard::Type(std::string_view text) {
  while (!text.empty()) {
    const std::optional<char32_t> character = TakeCodePoint(text);
    if (character == U'\n') {
      nextStrokes.emplace_back(Key::Enter);
    } else if (character && !IsControl(*character)) {
      nextStrokes.emplace_back(*character);
    }
  }
}

void Keyboard::BeginFrame() {
  keys.BeginFrame();
  strokes.clear();
  strokes.swap(nextStrokes);
}
}  // namespace platform
