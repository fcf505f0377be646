#include "platform/ui/label.h"

#include <algorithm>
#include <limits>

namespace platform {
namespace {
constexpr float LineHeight = 1.2f;  // of the font size
constexpr float Unlimited = std::numeric_limits<float>::infinity();
// The bytes of UTF-8 sort as their characters do.
constexpr std::string_view FirstWideCharacter = "\u2E80";

struct Lines {
  int count = 1;
  float longest = 0;
};

bool ContinuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

// A line breaks before the character that does not fit, unless that is its first.
Lines BreakIntoLines(std::string_view text, float fontSize, float room) {
  Lines lines;
  float width = 0;
  for (; !text.empty(); text.remove_prefix(1)) {
    if (ContinuesCharacter(text.front())) continue;
    const bool endsLine = text.front() == '\n';
    const float advance = text < FirstWideCharacter ? fontSize / 2 : fontSize;
    if (endsLine || (width > 0 && width + advance > room)) {
      ++lines.count;
      width = 0;
    }
    if (!endsLine) width += advance;
    lines.longest = std::max(lines.longest, width);
  }
  return lines;
}
}  // namespace

void Label::SetText(std::string_view value) {
  if (text == value) return;
  text = value;
  SetShapeDirty();
}

void Label::SetFont(Ref<Font> value) {
  if (std::exchange(font, value) != value) SetAllDirty();
}

Vector2 Label::GetPreferredSize() const {
  const float size = static_cast<float>(fontSize);
  const Lines written = BreakIntoLines(text, size, Unlimited);
  const Lines shown = overflowsWidth ? written : BreakIntoLines(text, size, GetUiRect().GetRect().width);
  return {written.longest, static_cast<float>(shown.count) * LineHeight * size * lineSpacing};
}
}  // namespace platform
