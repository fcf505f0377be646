#include "platform/picture/pen.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/core/engine_log.h"

namespace platform {
namespace {
constexpr float LargestSize = 512;  // of a font, in pixels; nobody could read larger ones

// In font sizes.
constexpr float Overhang = 0.25f;            // how far ink may leave the cells
constexpr Rect Bar{0.1f, 0.2f, 0.8f, 0.5f};  // in parts of a cell

Vector2 Min(Vector2 a, Vector2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
Vector2 Max(Vector2 a, Vector2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }
Rect Between(Vector2 low, Vector2 high) { return {low.x, low.y, high.x - low.x, high.y - low.y}; }
Rect Widen(Rect rect, float by) {
  return {rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by};
}

// The letters as they are printed: one with a rim several times. The shape has a quad for each letter, or
// several rows of these.
std::vector<Letter> ListPrints(const Label& label) {
  const std::vector<Letter> letters = label.PlaceLetters();
  const std::vector<Vertex> vertices = label.GetShape().vertices;
  std::vector<Letter> prints;
  for (size_t i = 0; !letters.empty() && 4 * i + 3 < vertices.size(); ++i) {
    const Vertex &low = vertices[4 * i], &high = vertices[4 * i + 2];
    Letter& print = prints.emplace_back(letters[i % letters.size()]);
    print.cell = Between({low.position.x, low.position.y}, {high.position.x, high.position.y});
    print.color = low.color;
  }
  return prints;
}

// The pixels on which a label is written. They lie on those of the picture, unless that shows it turned.
class Grid {
 public:
  Grid(const Label& label, const PictureView& view)
      : toView(view.toView * label.GetTransform().GetLocalToWorld()), area(view.area) {
    const Rect rect = label.GetUiRect().GetRect();
    const Vector2 middle = rect.Min() + rect.Size() / 2, there = ToPicture(middle);
    density = {Distance(there, ToPicture(middle + Vector2{1, 0})),
               Distance(there, ToPicture(middle + Vector2{0, 1}))};
    origin = there - Scale(density, middle);
  }

  Vector2 GetDensity() const { return density; }  // pixels for each unit
  Rect ToPixels(Rect rect) const {
    return Between(origin + Scale(density, rect.Min()), origin + Scale(density, rect.Max()));
  }
  Rect ToPlane(Rect pixels) const {
    const auto toPoint = [this](Vector2 pixel) {
      return Vector2{(pixel.x - origin.x) / density.x, (pixel.y - origin.y) / density.y};
    };
    return Between(toPoint(pixels.Min()), toPoint(pixels.Max()));
  }

  // Whether somebody could read the letter, and may see a part of it.
  bool Shows(const Letter& print) const {
    const auto isLegible = [&](float pixels) { return pixels >= 1 && pixels <= LargestSize; };
    const Vector2 size = density * print.cell.height;
    if (!isLegible(size.x) || !isLegible(size.y)) return false;
    const Vector2 middle = ToPicture(print.cell.Min() + print.cell.Size() / 2);
    return Widen(area, 2 * Distance(ToPicture(print.cell.Min()), middle)).Contains(middle);
  }

 private:
  // What lies behind the camera is nowhere.
  Vector2 ToPicture(Vector2 point) const {
    constexpr float Nowhere = std::numeric_limits<float>::quiet_NaN();
    const Vector4 place = toView * Vector4{point.x, point.y, 0, 1};
    if (!(place.w > 0)) return {Nowhere, Nowhere};
    const Vector2 share = (Vector2{place.x, place.y} / place.w + Vector2{1, 1}) / 2;
    return area.Min() + Scale(share, area.Size());
  }

  const Matrix toView;  // from the plane
  const Rect area;
  Vector2 density;
  Vector2 origin;
};

// All that the letters may ink, in whole pixels.
Rect Cover(const std::vector<Letter>& prints, const Grid& grid) {
  Vector2 low = prints.front().cell.Min(), high = low;
  for (const Letter& print : prints) {
    const Rect ink = Widen(print.cell, Overhang * print.cell.height);
    low = Min(low, ink.Min());
    high = Max(high, ink.Max());
  }
  const Rect pixels = grid.ToPixels(Between(low, high));
  const Vector2 top = pixels.Max();
  return Between({std::floor(pixels.x), std::floor(pixels.y)}, {std::ceil(top.x), std::ceil(top.y)});
}
}  // namespace

Pen::Pen(const std::string& fontFile)
    : fontFile(fontFile), font(Typeface::Open(fontFile, Typeface::Widths::Even)) {
  if (!font) GiveUp();
}

void Pen::GiveUp() {
  font.reset();
  EngineLog::Warning(fmt::format("labels are painted as bars: {} is missing or damaged", fontFile));
}

Writing Pen::Write(const Label& label, const PictureView& view) {
  const Grid grid(label, view);
  std::vector<Letter> prints = ListPrints(label);
  std::erase_if(prints, [&](const Letter& print) { return print.isRoom || !grid.Shows(print); });
  const auto pictures =
      std::ranges::stable_partition(prints, [](const Letter& print) { return !print.picture; });
  Writing writing;
  writing.pictures.assign(pictures.begin(), pictures.end());
  prints.erase(pictures.begin(), pictures.end());
  if (prints.empty()) return writing;

  const Rect sheet = Cover(prints, grid);
  writing.ink = Pixels(ToInt(sheet.width), ToInt(sheet.height));
  writing.place = grid.ToPlane(sheet);
  for (Letter& print : prints) {
    const Vector2 size = grid.GetDensity() * print.cell.height;
    const Rect pixels = grid.ToPixels(print.cell);
    print.cell = Between(pixels.Min() - sheet.Min(), pixels.Max() - sheet.Min());
    if (print.character > U' ') Write(print, size, writing.ink);
  }
  return writing;
}

void Pen::Write(const Letter& letter, Vector2 size, Pixels& ink) {
  const Rect& cell = letter.cell;
  if (font && !font->Draw(letter.character, letter.style, size, cell.width)) GiveUp();
  if (font) {
    const float baseline = cell.y + Letter::Baseline * size.y;
    return font->Print(ToInt(RoundEven(cell.x)), ToInt(RoundEven(baseline)), letter.color, ink);
  }
  const Vector2 low = cell.Min() + Scale(Bar.Min(), cell.Size()),
                high = cell.Min() + Scale(Bar.Max(), cell.Size());
  for (int y = ToInt(low.y); y < ToInt(high.y); ++y) {
    for (int x = ToInt(low.x); x < ToInt(high.x); ++x) ink.LayOver(x, y, letter.color);
  }
}
}  // namespace platform
