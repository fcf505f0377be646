/*
 * Prints a title into a picture and turns a word into centred outlines, both with the system
 * typeface at its letters' own widths. The UTF-8 text is decoded first, with a replacement
 * character for what can't be read. The title goes through its letters twice: once to sum their
 * widths, once to print them into a separate strip, whose alpha then blends the colour into the
 * picture.
 */
#include "tools/content_builder/lettering.h"

#include <algorithm>
#include <ranges>
#include <string>

#include "platform/data/utf8.h"
#include "platform/picture/typeface.h"

namespace builder {
using platform::Color, platform::Pixels, platform::Typeface, platform::Vector2;

namespace {
std::u32string ReadLetters(std::string_view text) {
  std::u32string letters;
  while (!text.empty()) letters += platform::TakeCodePoint(text).value_or(platform::ReplacementCharacter);
  return letters;
}
}  // namespace

void WriteTitle(std::string_view title, const Lettering& lettering, Pixels& picture) {
  constexpr float Spacing = 0.125f;  // of a letter's size
  const auto font = Typeface::Open(Typeface::SystemFile, Typeface::Widths::Own);
  if (!font || title.empty()) return;

  const std::u32string letters = ReadLetters(title);
  const float height = picture.height, size = lettering.size * height, spacing = Spacing * size;
  // A letter that the font can't draw counts as 0 wide but still gets its spacing. Both passes use
  // this, so the sum and the positions agree.
  const auto draw = [&](char32_t letter) {
    return font->Draw(letter, lettering.style, {size, size}).value_or(0);
  };
  // Starts one spacing below zero, because the loop adds one after each letter and the last needs
  // none: three letters have two gaps.
  float width = -spacing;
  for (const char32_t letter : letters) width += draw(letter) + spacing;

  const int baseline = platform::ToInt(lettering.baseline * height);
  // The strip reaches half a size below the baseline. In a picture 500 high with the default
  // lettering, size is 40, the baseline 400 and the foot 380, so the strip takes 80 rows.
  const int foot = platform::ToInt(baseline - size / 2);
  Pixels ink(picture.width, platform::ToInt(2 * size));
  float x = (picture.width - width) / 2;
  for (const char32_t letter : letters) {
    const float taken = draw(letter);
    // Print names no letter, which is why each one is drawn again just before it.
    if (taken > 0) font->Print(x, baseline - foot, Color::White, ink);
    x += taken + spacing;
  }
  // The strip is as wide as the picture, so one index runs through both from row `foot` on. The
  // strip has to lie within the picture.
  Color* below = &picture.At(0, foot);
  for (size_t i = 0; i < ink.all.size(); ++i) below[i] = Lerp(below[i], lettering.color, ink.all[i].a);
}

Typeface::Rims OutlineWord(std::string_view word, float size) {
  const auto font = Typeface::Open(Typeface::SystemFile, Typeface::Widths::Own);
  Typeface::Rims rims;
  if (!font) return rims;

  float end = 0;
  // Each letter begins where the one before it ended, with no extra spacing as in a title.
  for (const char32_t letter : ReadLetters(word)) end += font->Outline(letter, size, end, rims);

  if (rims.empty()) return rims;
  // Halfway between the extremes, not the average of the points: from 2 to 10 gives 6, however
  // many lie near 10.
  const auto middle = [&](float Vector2::*axis) {
    const auto [low, high] = std::ranges::minmax(rims | std::views::join | std::views::transform(axis));
    return (low + high) / 2;
  };
  const Vector2 place{middle(&Vector2::x), middle(&Vector2::y)};
  for (Vector2& point : rims | std::views::join) point -= place;
  return rims;
}
}  // namespace builder
