#include "tools/content_builder/lettering.h"

#include <ft2build.h>

#include <string>

#include "foundation/text/utf8.h"

#include FT_FREETYPE_H

namespace builder {
namespace {
constexpr const char* FontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

// In heights of the picture.
constexpr float LetterSize = 0.08f, Spacing = 0.01f, Baseline = 0.8f;

class Font {
 public:
  explicit Font(int size) {
    isOpen = !FT_Init_FreeType(&library) && !FT_New_Face(library, FontFile, 0, &face) &&
             !FT_Set_Pixel_Sizes(face, 0, size);
  }
  ~Font() { FT_Done_FreeType(library); }
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  // None if the font has no such letter.
  const FT_GlyphSlotRec* Draw(char32_t letter) {
    return isOpen && !FT_Load_Char(face, letter, FT_LOAD_RENDER | FT_LOAD_NO_HINTING) ? face->glyph : nullptr;
  }

 private:
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  bool isOpen;
};

void Print(const FT_GlyphSlotRec& letter, int x, int baseline, platform::Color ink,
           platform::Pixels& picture) {
  const FT_Bitmap& bitmap = letter.bitmap;
  for (int row = 0; row < static_cast<int>(bitmap.rows); ++row) {
    for (int column = 0; column < static_cast<int>(bitmap.width); ++column) {
      const int toX = x + letter.bitmap_left + column, toY = baseline + letter.bitmap_top - 1 - row;
      if (toX < 0 || toX >= picture.width || toY < 0 || toY >= picture.height) continue;
      platform::Color& pixel = picture.At(toX, toY);
      pixel = Lerp(pixel, ink, bitmap.buffer[row * bitmap.pitch + column] / 255.0f);
    }
  }
}
}  // namespace

void WriteTitle(std::string_view title, platform::Color ink, platform::Pixels& picture) {
  Font font(LetterSize * picture.height);
  std::u32string letters;
  while (!title.empty())
    letters += foundation::TakeCodePoint(title).value_or(foundation::ReplacementCharacter);

  const int spacing = Spacing * picture.height;
  int width = -spacing;
  const auto advance = [&](const FT_GlyphSlotRec& letter) { return letter.advance.x / 64 + spacing; };
  for (const char32_t letter : letters) {
    if (const auto* drawn = font.Draw(letter)) width += advance(*drawn);
  }
  int x = (picture.width - width) / 2;
  for (const char32_t letter : letters) {
    const auto* drawn = font.Draw(letter);
    if (!drawn) continue;
    Print(*drawn, x, Baseline * picture.height, ink, picture);
    x += advance(*drawn);
  }
}
}  // namespace builder
