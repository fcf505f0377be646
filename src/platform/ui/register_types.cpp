/*
 * Describes the UI's types to the registry under the names that scripts and saved descriptions
 * use. Rows lead either straight to a public member or through a getter and a setter, where a
 * write has to do more than store. The rectangle's rows are registered twice, on `UiRect` itself
 * and on `Transform`, which forwards to the rectangle of the same object. A base that is
 * registered here comes before the types that name it, and a new type should keep to that order.
 */
#include "platform/ui/register_types.h"

#include "platform/script/binding.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/image.h"
#include "platform/ui/layout/grid_group.h"
#include "platform/ui/layout/layout_element.h"
#include "platform/ui/layout/line_group.h"
#include "platform/ui/mask.h"
#include "platform/ui/outline.h"
#include "platform/ui/raw_image.h"
#include "platform/ui/ui_rect.h"

namespace platform {
namespace {
// One row serves both registrations, so a property added to the table appears on `UiRect` and on
// `Transform` alike.
struct RectField {
  std::string_view name;
  Vector2 (UiRect::*get)() const;
  void (UiRect::*set)(Vector2);
};

// Writing one changes none of the others, so a description may give them in any order.
constexpr RectField RectFields[] = {
    {"anchorMin", &UiRect::GetAnchorMin, &UiRect::SetAnchorMin},
    {"anchorMax", &UiRect::GetAnchorMax, &UiRect::SetAnchorMax},
    {"pivot", &UiRect::GetPivot, &UiRect::SetPivot},
    {"anchoredPosition", &UiRect::GetAnchoredPosition, &UiRect::SetAnchoredPosition},
    {"sizeDelta", &UiRect::GetSizeDelta, &UiRect::SetSizeDelta},
};

// Turns a transform into the rectangle on its object. Access through a plain transform ends in an
// error with the object's name, not in a zero that would hide the mistake.
UiRect& RectOf(const Transform& transform) {
  const Ref<UiRect> rect = transform.GetOwner().Get<UiRect>();
  if (!rect) throw Error("\"{}\" has no UiRect", transform.GetOwner().GetName());
  return *rect;
}

// Copies the fixed array of four into a vector, in the same order, for both registrations of
// `GetWorldCorners`.
std::vector<Vector3> ListWorldCorners(const UiRect& rect) {
  const std::array corners = rect.GetWorldCorners();
  return {corners.begin(), corners.end()};
}

void RegisterRect(TypeRegistry& types) {
  Rows<UiRect> rect = types.Add<UiRect, Component>("UiRect");
  Rows<Transform> transform = types.Extend<Transform>();
  for (const RectField& field : RectFields) {
    // `UiRect` gets the value as a saved one, `Transform` as a mere property, so the rectangle
    // stays the one owner of it.
    rect.Saved(field.name, field.get, field.set);
    // Each lambda captures its own copy of the row, so it doesn't depend on the loop variable
    // after the loop.
    transform.Property(
        field.name, [field](const Transform& self) { return (RectOf(self).*field.get)(); },
        [field](Transform& self, Vector2 value) { (RectOf(self).*field.set)(value); });
  }
  rect.Property("rect", &UiRect::GetRect).Method("GetWorldCorners", ListWorldCorners);
  // There is no setter for "rect": it follows from the parent's rectangle, the anchors, the pivot
  // and the size delta, and is changed through those.
  transform.Property("rect", [](const Transform& self) { return RectOf(self).GetRect(); })
      .Method("GetWorldCorners", [](const Transform& self) { return ListWorldCorners(RectOf(self)); });
}

void RegisterGraphics(TypeRegistry& types) {
  // Three of these are written straight into the canvas; only `overridesSorting` passes through a
  // setter.
  types.Add<Canvas, Component>("Canvas")
      .Saved("sortingOrder", &Canvas::sortingOrder)
      .Saved("overridesSorting", &Canvas::OverridesSorting, &Canvas::SetOverridesSorting)
      .Saved("camera", &Canvas::camera)
      .Saved("fitsScreen", &Canvas::fitsScreen);
  types.Add<CanvasRaycaster, Component>("CanvasRaycaster");
  // A plain value without a base, unlike the components around it. `IsPrimary` isn't among the
  // rows; its test is `id >= -1`, which holds for the left button and all fingers.
  types.Add<Pointer>("Pointer")
      .Field("id", &Pointer::id)
      .Field("position", &Pointer::position)
      .Field("movement", &Pointer::movement)
      .Field("pressPosition", &Pointer::pressPosition)
      .Field("pressCamera", &Pointer::pressCamera)
      .Field("scroll", &Pointer::scroll)
      .Field("isDragging", &Pointer::isDragging);
  types.Add<CanvasGroup, Component>("CanvasGroup")
      .Saved("alpha", &CanvasGroup::alpha)
      .Saved("interactable", &CanvasGroup::interactable)
      .Saved("blocksHits", &CanvasGroup::blocksHits);
  // The base of `Image` and `RawImage`, whose own registrations therefore leave out colour,
  // material and `takesHits`. Colour and material have setters, while `takesHits` is written
  // directly.
  types.Add<Graphic, Component>("Graphic")
      .Saved("color", &Graphic::GetColor, &Graphic::SetColor)
      .Saved("material", &Graphic::GetMaterial, &Graphic::SetMaterial)
      .Saved("takesHits", &Graphic::takesHits);
  types.Add<Mask, Component>("Mask");
  types.Add<Outline, Component>("Outline")
      .Saved("color", &Outline::GetColor, &Outline::SetColor)
      .Saved("distance", &Outline::GetDistance, &Outline::SetDistance);
}

void RegisterImages(TypeRegistry& types) {
  // Comes before `Image`, whose "type" has this enum as its type. The strings are the names of the
  // values outside C++, so renaming one breaks whatever refers to it.
  types.AddEnum<ImageType>("ImageType", {{"Simple", ImageType::Simple},
                                         {"Sliced", ImageType::Sliced},
                                         {"Tiled", ImageType::Tiled},
                                         {"Filled", ImageType::Filled}});
  types.Add<Image, Graphic>("Image")
      .Saved("sprite", &Image::GetSprite, &Image::SetSprite)
      .Saved("type", &Image::GetType, &Image::SetType)
      .Saved("fillAmount", &Image::GetFillAmount, &Image::SetFillAmount)
      .Saved("fillOrigin", &Image::GetFillOrigin, &Image::SetFillOrigin)
      .Saved("preservesAspect", &Image::PreservesAspect, &Image::SetPreservesAspect);
  // The window is in fractions of the texture: 0, 0, 1, 1 is all of it, and 0, 0, 0.5, 1 the left
  // half.
  types.Add<RawImage, Graphic>("RawImage")
      .Saved("texture", &RawImage::GetTexture, &RawImage::SetTexture)
      .Saved("window", &RawImage::GetWindow, &RawImage::SetWindow);
}

void RegisterLayouts(TypeRegistry& types) {
  // Registered without a base, as it offers functions and no saved values.
  types.Add<Layout>("Layout")
      .Method("Mark", &Layout::Mark)
      .Method("Rebuild", &Layout::Rebuild)
      .Method("IsRunning", &Layout::IsRunning);
  // All five go through setters. "priority" is the short name for what the class calls its layout
  // priority.
  types.Add<LayoutElement, Component>("LayoutElement")
      .Saved("minimumSize", &LayoutElement::GetMinimumSize, &LayoutElement::SetMinimumSize)
      .Saved("preferredSize", &LayoutElement::GetPreferredSize, &LayoutElement::SetPreferredSize)
      .Saved("flexibleSize", &LayoutElement::GetFlexibleSize, &LayoutElement::SetFlexibleSize)
      .Saved("priority", &LayoutElement::GetLayoutPriority, &LayoutElement::SetLayoutPriority)
      .Saved("ignoresLayout", &LayoutElement::IgnoresLayout, &LayoutElement::SetIgnoresLayout);
  types.Add<LayoutGroup, Component>("LayoutGroup")
      .Saved("padding", &LayoutGroup::GetPadding, &LayoutGroup::SetPadding)
      .Saved("childAlignment", &LayoutGroup::GetChildAlignment, &LayoutGroup::SetChildAlignment);
  // Spacing belongs to the common base of rows and columns, so the two types below add nothing but
  // their names.
  types.Add<LineGroup, LayoutGroup>("LineGroup")
      .Saved("spacing", &LineGroup::GetSpacing, &LineGroup::SetSpacing);
  types.Add<HorizontalGroup, LineGroup>("HorizontalGroup");
  types.Add<VerticalGroup, LineGroup>("VerticalGroup");
  // Derives from `LayoutGroup` directly and not from `LineGroup`, hence a "spacing" row of its
  // own.
  types.Add<GridGroup, LayoutGroup>("GridGroup")
      .Saved("cellSize", &GridGroup::GetCellSize, &GridGroup::SetCellSize)
      .Saved("spacing", &GridGroup::GetSpacing, &GridGroup::SetSpacing);
}
}  // namespace

// Graphics go before images, because `Image` and `RawImage` name `Graphic` as their base.
void RegisterUiTypes(TypeRegistry& types) {
  RegisterRect(types);
  RegisterGraphics(types);
  RegisterImages(types);
  RegisterLayouts(types);
}
}  // namespace platform
