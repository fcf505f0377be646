/*
 * Breaks a text into lines, places its letters in the label's rectangle and makes quads of them.
 * Measuring and placing both run through `ReadLines`, so they break lines alike for the same size
 * and room; `Measure` keeps totals, while `PlaceLetters` keeps the letters and then sets their
 * cells. The shape and the rooms for pictures are both taken from `PlaceLetters` and therefore
 * match. Placing uses the size from `GetDrawnSize`, which may try several, whereas the preferred
 * size is measured at the font size.
 */
#include "platform/text/label.h"

#include <algorithm>
#include <limits>
#include <ranges>

#include "platform/text/line_breaker.h"
#include "platform/ui/quad.h"

namespace platform {
namespace {
constexpr float LineHeight = 1.2f;  // of the font size
constexpr float Unlimited = std::numeric_limits<float>::infinity();
constexpr float RoundingRoom = 0.01f;  // of a line, for heights that were worked out from the text's own

// Shows each letter to `see`, and then the line in which it lies to `seeLine`.
template <class See, class SeeLine>
void ReadLines(LetterReader reader, const Letter& look, float room, const See& see, const SeeLine& seeLine) {
  LineBreaker breaker(room, look.cell.height, seeLine);
  reader.Read(look, [&](const Letter& letter) {
    see(letter);
    breaker.Add(letter);
  });
  breaker.End();
}
}  // namespace

struct Label::Extent {
  float longest = 0;
  float sizes = 0;  // the sum of all lines
  bool cutsWords = false;
};

void Label::SetText(std::string_view value) {
  if (text == value) return;
  text = value;
  SetShapeDirty();
}

void Label::SetFont(Ref<Font> value) {
  // Stores the new font and compares the old one in a single step.
  if (std::exchange(font, value) != value) SetAllDirty();
}

Vector2 Label::GetPreferredSize() const {
  const float size = static_cast<float>(std::max(0, fontSize)), width = GetUiRect().GetRect().width;
  const Extent written = Measure(size, Unlimited);
  // Only a line wider than the rectangle can wrap, so otherwise the first measurement already has
  // the height.
  const bool isWrapped = !overflowsWidth && written.longest > width;
  return {written.longest, GetHeight(isWrapped ? Measure(size, width).sizes : written.sizes)};
}

std::vector<Letter> Label::PlaceLetters() const {
  const Rect rect = GetUiRect().GetRect();
  const float size = GetDrawnSize();
  std::vector<Letter> all;
  std::vector<Line> lines;
  float height = 0;
  bool isFull = false;
  ReadLines(
      MakeReader(size), GetLook(size), overflowsWidth ? Unlimited : rect.width,
      [&](const Letter& letter) { all.push_back(letter); },
      [&](const Line& line) {
        const float lineHeight = GetHeight(line.size);
        // Once a line does not fit, no later one shows, even a smaller one. With line spacing 1,
        // two lines of size 14 need 33.6; a height of 33.5 still shows both, since the second
        // counts as 16.632 instead of 16.8.
        isFull |=
            !overflowsHeight && !lines.empty() && height + lineHeight * (1 - RoundingRoom) > rect.height;
        if (isFull) return;
        lines.push_back(line);
        height += lineHeight;
      });

  const auto [fromLeft, fromTop] = GetRoomBefore(alignment);
  // The y axis points up, so lines go down from the upper side. If the text is higher than the
  // rectangle, the spare room is negative and the alignment decides on which side it sticks out.
  float top = rect.Max().y - (rect.height - height) * fromTop;
  std::vector<Letter> letters;
  for (const Line& line : lines) {
    const float lineHeight = GetHeight(line.size);
    // Centres the letters in the line's height: at size 14 a line is 16.8 high, which leaves 1.4
    // above and below the cell.
    const float baseline = top - (lineHeight + line.size) / 2 + Letter::Baseline * line.size;
    float x = rect.x + (rect.width - line.width) * fromLeft;
    // Lines hold ranges of indices into `all`, so letters outside the kept lines are dropped here.
    for (size_t i = line.begin; i < line.end; ++i) {
      Letter& letter = letters.emplace_back(all[i]);
      letter.cell.x = x;
      letter.cell.y = baseline - Letter::Baseline * letter.cell.height;
      x += letter.cell.width;
    }
    top -= lineHeight;
  }
  return letters;
}

std::vector<PictureRoom> Label::FindRooms() const {
  std::vector<PictureRoom> rooms;
  for (const Letter& letter : PlaceLetters()) {
    if (letter.isRoom)
      rooms.push_back(
          {std::string(LetterReader::GetRoomName(text, letter.place)), letter.place, letter.cell});
  }
  return rooms;
}

Geometry Label::MakeShape() const {
  Geometry shape;
  for (const Letter& letter : PlaceLetters())
    AddQuad(shape, {letter.cell.Min(), {0, 0}}, {letter.cell.Max(), {1, 1}}, letter.color);
  return shape;
}

LetterReader Label::MakeReader(float size) const {
  // Keeps the sizes of marks in proportion: at font size 14 drawn as 28, a mark of size 20 gives
  // 40. Without a positive font size there is nothing to divide by, and marks count as written.
  return {text, GetKnownMarks(), fontSize > 0 ? size / static_cast<float>(fontSize) : 1};
}

Letter Label::GetLook(float size) const {
  return {.cell = {0, 0, 0, size}, .style = style, .color = GetColor()};
}

Label::Extent Label::Measure(float size, float room) const {
  Extent extent;
  ReadLines(
      MakeReader(size), GetLook(size), room, [](const Letter&) {},
      [&](const Line& line) {
        extent.longest = std::max(extent.longest, line.width);
        extent.sizes += line.size;
        extent.cutsWords |= line.cutsWord;
      });
  return extent;
}

float Label::GetHeight(float sizes) const { return LineHeight * sizes * lineSpacing; }

float Label::GetDrawnSize() const {
  if (!bestFit) return static_cast<float>(std::max(0, fontSize));
  const Vector2 room = GetUiRect().GetRect().Size();
  // The number `smaller` stands for the size one above it, so the count of sizes that fit is also
  // the largest of them. In a height of 31, a single line of enough width gets size 25, as 26
  // would need 31.2.
  const auto smallerSizes = std::views::iota(0, std::max(0, ToInt(room.y)));
  const auto nextFits = [&](int smaller) {
    const Extent extent = Measure(static_cast<float>(smaller) + 1, overflowsWidth ? Unlimited : room.x);
    // Where lines may not wrap, no word is cut, and the longest line has to tell.
    const bool isTooWide = extent.cutsWords || extent.longest > room.x;
    return !isTooWide && GetHeight(extent.sizes) <= room.y;
  };
  // A binary search, which needs that no larger size fits once one has failed. If none fits, the
  // size is 1.
  const auto largest = std::ranges::partition_point(smallerSizes, nextFits);
  return static_cast<float>(std::max<int64_t>(1, largest - smallerSizes.begin()));
}
}  // namespace platform
