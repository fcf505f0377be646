#include "tools/content_builder/lettering.h"

#include <string>

#include "foundation/text/utf8.h"
#include "platform/picture/typeface.h"

namespace builder {
using platform::Pixels, platform::Typeface;

namespace {
// In heights of the picture.
constexpr float LetterSize = 0.08f, Spacing = 0.01f, Baseline = 0.8f;
}  // namespace

void WriteTitle(std::string_view title, platform::Color color, Pixels& picture) {
  const auto font = Typeface::Open(Typeface::SystemFile, Typeface::Widths::Own);
  if (!font || title.empty()) return;
  std::u32string letters;
  while (!title.empty())
    letters += foundation::TakeCodePoint(title).value_or(foundation::ReplacementCharacter);

  const float height = picture.height, size = LetterSize * height, spacing = Spacing * height;
  const auto draw = [&](char32_t letter) {
    return font->Draw(letter, platform::FontStyle::Normal, {size, size}).value_or(0);
  };
  float width = -spacing;
  for (const char32_t letter : letters) width += draw(letter) + spacing;

  Pixels ink(picture.width, picture.height);
  float x = (picture.width - width) / 2;
  for (const char32_t letter : letters) {
    const float taken = draw(letter);
    if (taken > 0) font->Print(x, Baseline * height, ink);
    x += taken + spacing;
  }
  for (size_t i = 0; i < ink.all.size(); ++i) picture.all[i] = Lerp(picture.all[i], color, ink.all[i].a);
}
}  // namespace builder
