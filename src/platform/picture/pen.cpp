#include "platform/picture/pen.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "platform/core/display.h"
#include "platform/core/engine_log.h"

namespace platform {
namespace {
constexpr float LargestSize = 512;  // of a font, in pixels; nobody could read larger ones

// In font sizes.
constexpr float Baseline = 0.12f;            // above the lower side of a cell
constexpr float Overhang = 0.25f;            // how far ink may leave the cells
constexpr Rect Bar{0.1f, 0.2f, 0.8f, 0.5f};  // in parts of a cell

Vector2 Min(Vector2 a, Vector2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
Vector2 Max(Vector2 a, Vector2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }
Rect Between(Vector2 low, Vector2 high) { return {low.x, low.y, high.x - low.x, high.y - low.y}; }

Vector2 ToScreen(const Transform& plane, Vector2 point) {
  const Vector3 world = plane.PointToWorld({point.x, point.y, 0});
  return {world.x, world.y};
}

bool IsOnScreen(const Letter& letter, const Transform& plane) {
  const Vector2 corner = ToScreen(plane, letter.cell.Min());
  const Vector2 middle = ToScreen(plane, letter.cell.Min() + letter.cell.Size() / 2);
  const float reach = 2 * Distance(corner, middle);
  const Display& screen = Display::Instance();
  const Vector2 size{static_cast<float>(screen.width), static_cast<float>(screen.height)};
  return Between({-reach, -reach}, size + Vector2{reach, reach}).Contains(middle);
}

// The pixels on which a label is written. They lie on those of the screen, unless it is turned.
struct Grid {
  explicit Grid(const Transform& plane)
      : origin(ToScreen(plane, {})),
        density{Distance(origin, ToScreen(plane, {1, 0})), Distance(origin, ToScreen(plane, {0, 1}))} {}

  Vector2 ToPixel(Vector2 point) const { return origin + Scale(point, density); }
  Vector2 ToPlane(Vector2 pixel) const {
    return {(pixel.x - origin.x) / density.x, (pixel.y - origin.y) / density.y};
  }
  // All that the letters may ink, in whole pixels.
  Rect Cover(const std::vector<Letter>& letters) const {
    Vector2 low = letters.front().cell.Min(), high = low;
    for (const Letter& letter : letters) {
      low = Min(low, letter.cell.Min());
      high = Max(high, letter.cell.Max());
    }
    const float overhang = Overhang * letters.front().cell.height;
    low = ToPixel(low - Vector2{overhang, overhang});
    high = ToPixel(high + Vector2{overhang, overhang});
    return Between({std::floor(low.x), std::floor(low.y)}, {std::ceil(high.x), std::ceil(high.y)});
  }

  const Vector2 origin;
  const Vector2 density;  // pixels for each unit
};
}  // namespace

Pen::Pen(const std::string& fontFile)
    : fontFile(fontFile), font(Typeface::Open(fontFile, Typeface::Widths::Even)) {
  if (!font) GiveUp();
}

void Pen::GiveUp() {
  font.reset();
  EngineLog::Warning(fmt::format("labels are painted as bars: {} is missing or damaged", fontFile));
}

Writing Pen::Write(const Label& label) {
  const Transform& plane = label.GetTransform();
  std::vector<Letter> letters = label.PlaceLetters();
  std::erase_if(letters, [&](const Letter& letter) { return !IsOnScreen(letter, plane); });
  if (letters.empty()) return {};
  const float fontSize = letters.front().cell.height;
  const Grid grid(plane);
  const Vector2 size = grid.density * fontSize;
  const auto isLegible = [](float pixels) { return pixels >= 1 && pixels <= LargestSize; };
  if (!isLegible(size.x) || !isLegible(size.y)) return {};

  const Rect sheet = grid.Cover(letters);
  Pixels ink(ToInt(sheet.width), ToInt(sheet.height), {1, 1, 1, 0});
  for (const auto& [character, cell] : letters) {
    const Rect place =
        Between(grid.ToPixel(cell.Min()) - sheet.Min(), grid.ToPixel(cell.Max()) - sheet.Min());
    if (character > U' ') Write(character, label.GetStyle(), size, place, ink);
  }
  return {std::move(ink), Between(grid.ToPlane(sheet.Min()), grid.ToPlane(sheet.Max()))};
}

void Pen::Write(char32_t character, FontStyle style, Vector2 size, Rect cell, Pixels& ink) {
  if (font && !font->Draw(character, style, size, cell.width)) GiveUp();
  if (font) return font->Print(ToInt(RoundEven(cell.x)), ToInt(RoundEven(cell.y + Baseline * size.y)), ink);

  const Vector2 low = cell.Min() + Scale(Bar.Min(), cell.Size()),
                high = cell.Min() + Scale(Bar.Max(), cell.Size());
  for (int y = ToInt(low.y); y < ToInt(high.y); ++y) {
    for (int x = ToInt(low.x); x < ToInt(high.x); ++x) ink.At(x, y).a = 1;
  }
}
}  // namespace platform
