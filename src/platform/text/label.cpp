#include "platform/text/label.h"

#include <algorithm>
#include <bit>
#include <limits>
#include <ranges>

#include "platform/ui/quad.h"

namespace platform {
namespace {
constexpr float LineHeight = 1.2f;  // of the font size
constexpr float Unlimited = std::numeric_limits<float>::infinity();
constexpr float RoundingRoom = 0.01f;  // of a line, for heights that were worked out from the text's own
// The bytes of UTF-8 sort as their characters do.
constexpr std::string_view FirstWideCharacter = "\u2E80";

struct Line {
  std::string_view text;
  float width;
  size_t next;  // where the next one begins; none after the last
  bool cutsWord = false;
};

struct Extent {
  float longest = 0;
  int lines = 0;
  bool cutsWords = false;
};

bool ContinuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

float GetFirstWidth(std::string_view text, float fontSize) {
  return text < FirstWideCharacter ? fontSize / 2 : fontSize;
}

char32_t TakeFirst(std::string_view& text) {
  const uint8_t first = text.front();
  char32_t character = first & 0x7F >> std::countl_one(first);
  for (text.remove_prefix(1); !text.empty() && ContinuesCharacter(text.front()); text.remove_prefix(1))
    character = character << 6 | (text.front() & 0x3F);
  return character;
}

// Spaces at its end count for nothing where they leave the room.
Line EndLine(std::string_view text, float width, float fontSize, float room, size_t next) {
  for (; width > room && text.ends_with(' '); text.remove_suffix(1)) width -= fontSize / 2;
  return {text, width, next};
}

// The line breaks before the word that does not fit, or inside a word that is longer than a line. Each wide
// character is a word.
Line GetFirstLine(std::string_view text, float fontSize, float room) {
  size_t word = 0;  // where the last one begins
  float width = 0, widthToWord = 0;
  bool isAfterWord = false;
  for (size_t i = 0; i < text.size(); ++i) {
    if (ContinuesCharacter(text[i])) continue;
    if (text[i] == '\n') return EndLine(text.substr(0, i), width, fontSize, room, i + 1);

    const float advance = GetFirstWidth(text.substr(i), fontSize);
    const bool isWide = advance == fontSize, isSpace = text[i] == ' ';
    if (isWide || isAfterWord) word = i, widthToWord = width;
    isAfterWord = isWide || isSpace;
    if (width > 0 && width + advance > room && !isSpace) {
      if (word == 0) return {text.substr(0, i), width, i, true};
      return EndLine(text.substr(0, word), widthToWord, fontSize, 0, word);  // without any space
    }
    width += advance;
  }
  return EndLine(text, width, fontSize, room, text.npos);
}

// Shows each line to `see`.
template <class Function>
void BreakIntoLines(std::string_view text, float fontSize, float room, const Function& see) {
  while (true) {
    const Line line = GetFirstLine(text, fontSize, room);
    see(line);
    if (line.next == text.npos) return;
    text.remove_prefix(line.next);
  }
}

float GetHeight(int lines, float fontSize, float spacing) {
  return static_cast<float>(lines) * LineHeight * fontSize * spacing;
}

Extent Measure(std::string_view text, float fontSize, float room) {
  Extent extent;
  BreakIntoLines(text, fontSize, room, [&](const Line& line) {
    extent.longest = std::max(extent.longest, line.width);
    ++extent.lines;
    extent.cutsWords |= line.cutsWord;
  });
  return extent;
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
  const Extent written = Measure(text, size, Unlimited);
  const Extent shown = overflowsWidth ? written : Measure(text, size, GetUiRect().GetRect().width);
  return {written.longest, GetHeight(shown.lines, size, lineSpacing)};
}

std::vector<Letter> Label::PlaceLetters() const {
  const Rect rect = GetUiRect().GetRect();
  const float size = GetDrawnSize(), height = GetHeight(1, size, lineSpacing);
  std::vector<Line> lines;
  BreakIntoLines(text, size, overflowsWidth ? Unlimited : rect.width,
                 [&](const Line& line) { lines.push_back(line); });
  const size_t fitting = std::max(1, ToInt(rect.height / height + RoundingRoom));
  if (!overflowsHeight && lines.size() > fitting) lines.resize(fitting);

  const int place = static_cast<int>(alignment);
  const float fromLeft = static_cast<float>(place % 3) / 2, fromTop = static_cast<float>(place / 3) / 2;
  float top = rect.Max().y - (rect.height - static_cast<float>(lines.size()) * height) * fromTop;
  std::vector<Letter> letters;
  for (const Line& line : lines) {
    float x = rect.x + (rect.width - line.width) * fromLeft;
    for (std::string_view rest = line.text; !rest.empty();) {
      const Rect cell{x, top - (height + size) / 2, GetFirstWidth(rest, size), size};
      letters.push_back({TakeFirst(rest), cell});
      x += cell.width;
    }
    top -= height;
  }
  return letters;
}

Geometry Label::MakeShape() const {
  Geometry shape;
  for (const Letter& letter : PlaceLetters())
    AddQuad(shape, {letter.cell.Min(), {0, 0}}, {letter.cell.Max(), {1, 1}}, GetColor());
  return shape;
}

float Label::GetDrawnSize() const {
  if (!bestFit) return static_cast<float>(std::max(0, fontSize));
  const Vector2 room = GetUiRect().GetRect().Size();
  const auto smallerSizes = std::views::iota(0, std::max(0, ToInt(room.y)));
  const auto nextFits = [&](int smaller) {
    const float size = static_cast<float>(smaller) + 1;
    const Extent extent = Measure(text, size, overflowsWidth ? Unlimited : room.x);
    const bool isTooWide = extent.cutsWords || extent.longest > room.x;
    return !isTooWide && GetHeight(extent.lines, size, lineSpacing) <= room.y;
  };
  const auto largest = std::ranges::partition_point(smallerSizes, nextFits);
  return static_cast<float>(std::max<int64_t>(1, largest - smallerSizes.begin()));
}
}  // namespace platform
