#include "platform/text/register_types.h"

#include "platform/script/binding.h"
#include "platform/text/label.h"

namespace platform {
void RegisterTextTypes(TypeRegistry& types) {
  types.AddEnum<FontStyle>("FontStyle", {{"Normal", FontStyle::Normal},
                                         {"Bold", FontStyle::Bold},
                                         {"Italic", FontStyle::Italic},
                                         {"BoldItalic", FontStyle::BoldItalic}});
  types.AddEnum<Alignment>("Alignment", {{"TopLeft", Alignment::TopLeft},
                                         {"Top", Alignment::Top},
                                         {"TopRight", Alignment::TopRight},
                                         {"Left", Alignment::Left},
                                         {"Center", Alignment::Center},
                                         {"Right", Alignment::Right},
                                         {"BottomLeft", Alignment::BottomLeft},
                                         {"Bottom", Alignment::Bottom},
                                         {"BottomRight", Alignment::BottomRight}});
  types.Add<Label, Graphic>("Label")
      .Saved("text", &Label::GetText, &Label::SetText)
      .Saved("font", &Label::GetFont, &Label::SetFont)
      .Saved("fontSize", &Label::GetFontSize, &Label::SetFontSize)
      .Saved("style", &Label::GetStyle, &Label::SetStyle)
      .Saved("lineSpacing", &Label::GetLineSpacing, &Label::SetLineSpacing)
      .Saved("alignment", &Label::GetAlignment, &Label::SetAlignment)
      .Saved("overflowsWidth", &Label::OverflowsWidth, &Label::SetOverflowsWidth)
      .Saved("overflowsHeight", &Label::OverflowsHeight, &Label::SetOverflowsHeight)
      .Saved("bestFit", &Label::IsBestFit, &Label::SetBestFit);
}
}  // namespace platform
