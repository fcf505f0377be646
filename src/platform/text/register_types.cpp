#include "platform/text/register_types.h"

#include "platform/script/binding.h"
#include "platform/text/rich_label.h"

namespace platform {
namespace {
void RegisterRichText(TypeRegistry& types) {
  using Self = RichLabel;
  types.Add<FontAsset, Asset>("FontAsset").Handler("FromDescription", &FontAsset::FromDescription);
  types.Add<SpriteAssetDescription>("SpriteAssetDescription")
      .Field("name", &SpriteAssetDescription::name)
      .Field("sprites", &SpriteAssetDescription::sprites);
  types.Add<SpriteInfor>("SpriteInfor")
      .Field("ID", &SpriteInfor::ID)
      .Field("name", &SpriteInfor::name)
      .Field("pivot", &SpriteInfor::pivot)
      .Field("rect", &SpriteInfor::rect)
      .Field("sprite", &SpriteInfor::sprite);
  types.Add<StoredSpriteAsset>("StoredSpriteAsset")
      .Field("texSource", &StoredSpriteAsset::texSource)
      .Field("listSpriteInfor", &StoredSpriteAsset::listSpriteInfor);
  types.Add<SpriteAsset, Asset>("SpriteAsset")
      .Handler("FromDescription", &SpriteAsset::FromDescription)
      .Method("Find", &SpriteAsset::Find);
  types.Add<TextLink>("TextLink").Field("id", &TextLink::id).Field("text", &TextLink::text);
  types.Add<Self, Label>("RichLabel")
      .Saved("fontAsset", &Self::GetFontAsset, &Self::SetFontAsset)
      .Saved("sharedMaterial", &Self::GetSharedMaterial, &Self::SetSharedMaterial)
      .Saved("spriteAsset", &Self::GetSpriteAsset, &Self::SetSpriteAsset)
      .Method("GetLinks", &Self::GetLinks)
      .Method("FindLink", &Self::FindLink, nullptr);
}
}  // namespace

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
      .Saved("bestFit", &Label::IsBestFit, &Label::SetBestFit)
      .Saved("obeysMarks", &Label::ObeysMarks, &Label::SetObeysMarks);
  RegisterRichText(types);
}
}  // namespace platform
