/*
 * Opens a font through FreeType and gives its letters as pixels or as outlines. `Draw` renders a
 * letter into the one glyph slot of the face, and `Print` lays what that slot holds over an image,
 * so it needs a successful `Draw` before it and no `Outline` in between. `Outline` loads a letter
 * into the same slot, but walks its curves with the callbacks below, which collect points.
 */
#include "platform/picture/typeface.h"

#include <ft2build.h>

#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>

namespace platform {
namespace {
// In font sizes.
constexpr float BoldStroke = 1 / 24.0f;
constexpr float ItalicSlant = 0.2f;

constexpr int Dpi = 72;  // a point is a pixel

// FreeType counts sizes in 64ths and matrix entries in 65536ths: 1.5 with 6 bits is 96.
long ToFixed(float number, int bits) { return std::lround(number * static_cast<float>(1 << bits)); }

// What follows notes the rims of an outline, with curves as short straight pieces.
using Rims = Typeface::Rims;

Vector2 ToPixels(const FT_Vector& point) {
  return {static_cast<float>(point.x) / (1 << 6), static_cast<float>(point.y) / (1 << 6)};
}

int StartRim(const FT_Vector* start, void* rims) {
  // Begins a new rim with its first point, so the callbacks that follow find it at the back.
  static_cast<Rims*>(rims)->push_back({ToPixels(*start)});
  return 0;
}

int AddLine(const FT_Vector* end, void* rims) {
  static_cast<Rims*>(rims)->back().push_back(ToPixels(*end));
  return 0;
}

int AddCurve(const FT_Vector* bend, const FT_Vector* end, void* rims) {
  constexpr int Pieces = 5;
  std::vector<Vector2>& rim = static_cast<Rims*>(rims)->back();
  const Vector2 from = rim.back(), over = ToPixels(*bend), to = ToPixels(*end);
  // Starts at 1, as `from` already stands in the rim. From (0, 0) over (10, 0) to (10, 10), the
  // first piece ends at t = 0.2, between (2, 0) and (10, 2), which is (3.6, 0.4).
  for (int piece = 1; piece <= Pieces; ++piece) {
    const float t = static_cast<float>(piece) / Pieces;
    rim.push_back(Lerp(Lerp(from, over, t), Lerp(over, to, t), t));
  }
  return 0;
}

// The letters of pictures have none of these. One bend is near enough.
int AddDoubleCurve(const FT_Vector* first, const FT_Vector* second, const FT_Vector* end, void* rims) {
  const FT_Vector bend{(first->x + second->x) / 2, (first->y + second->y) / 2};
  return AddCurve(&bend, end, rims);
}

constexpr FT_Outline_Funcs RimNotes{StartRim, AddLine, AddCurve, AddDoubleCurve, 0, 0};
}  // namespace

std::unique_ptr<Typeface> Typeface::Open(const std::string& file, Widths widths) {
  std::unique_ptr<Typeface> font(new Typeface());
  // The faces of a font collection are numbered: `Own` opens number 0, `Even` number 1. FreeType
  // returns 0 on success.
  const bool isOpen = !FT_Init_FreeType(&font->library) &&
                      !FT_New_Face(font->library, file.c_str(), widths == Widths::Even, &font->face);
  return isOpen ? std::move(font) : nullptr;
}

// Ends the face along with the library.
Typeface::~Typeface() { FT_Done_FreeType(library); }

std::optional<float> Typeface::Draw(char32_t letter, FontStyle style, Vector2 size,
                                    std::optional<float> width) {
  if (FT_Set_Char_Size(face, ToFixed(size.x, 6), ToFixed(size.y, 6), Dpi, Dpi)) return std::nullopt;
  if (FT_Load_Char(face, letter, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return std::nullopt;

  const float ownWidth = static_cast<float>(face->glyph->linearHoriAdvance) / (1 << 16);
  // With a width of 10, a letter of 12 is squeezed by 10/12, while one of 6 keeps its shape and
  // moves right by 2.
  const float taken = width.value_or(ownWidth), squeeze = ownWidth > taken ? taken / ownWidth : 1;
  const bool isBold = style == FontStyle::Bold || style == FontStyle::BoldItalic;
  const bool isItalic = style == FontStyle::Italic || style == FontStyle::BoldItalic;
  // The slant adds a fifth of the height to x, so a point 10 pixels above the baseline moves right
  // by 2.
  const FT_Matrix shape{ToFixed(squeeze, 16), ToFixed(isItalic ? ItalicSlant : 0, 16), 0, ToFixed(1, 16)};
  FT_Outline& outline = face->glyph->outline;
  FT_Outline_Transform(&outline, &shape);
  FT_Outline_Translate(&outline, ToFixed((taken - ownWidth * squeeze) / 2, 6), 0);
  // Comes after the squeeze, so narrowed letters get the full stroke: one pixel at size 24.
  if (isBold) FT_Outline_EmboldenXY(&outline, ToFixed(BoldStroke * size.x, 6), 0);
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return std::nullopt;
  return taken;
}

void Typeface::Print(int x, int baseline, Color color, Pixels& ink) const {
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  // The bitmap's rows go down from its top, while `y` in the ink goes up. With a baseline of 5 and
  // a `bitmap_top` of 10, the first row lands at 14.
  const int left = x + face->glyph->bitmap_left, top = baseline + face->glyph->bitmap_top - 1;
  const int endRow = std::min<int>(bitmap.rows, top + 1),
            endColumn = std::min<int>(bitmap.width, ink.width - left);
  for (int row = std::max(0, top + 1 - ink.height); row < endRow; ++row) {
    for (int column = std::max(0, -left); column < endColumn; ++column) {
      const float cover = static_cast<float>(bitmap.buffer[row * bitmap.pitch + column]) / 255;
      ink.LayOver(left + column, top - row, {color.r, color.g, color.b, color.a * cover});
    }
  }
}

float Typeface::Outline(char32_t letter, float size, float left, Rims& rims) {
  if (FT_Set_Char_Size(face, ToFixed(size, 6), ToFixed(size, 6), Dpi, Dpi)) return 0;
  if (FT_Load_Char(face, letter, FT_LOAD_NO_BITMAP | FT_LOAD_NO_HINTING)) return 0;
  FT_Outline_Translate(&face->glyph->outline, ToFixed(left, 6), 0);
  FT_Outline_Decompose(&face->glyph->outline, &RimNotes, &rims);
  return static_cast<float>(face->glyph->linearHoriAdvance) / (1 << 16);
}
}  // namespace platform
