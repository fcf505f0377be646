#include "platform/ui/register_types.h"

#include "platform/script/binding.h"
#include "platform/ui/ui_rect.h"

namespace platform {
namespace {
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

UiRect& RectOf(const Transform& transform) {
  const Ref<UiRect> rect = transform.GetOwner().Get<UiRect>();
  if (!rect) throw Error("\"{}\" has no UiRect", transform.GetOwner().GetName());
  return *rect;
}

std::vector<Vector3> ListWorldCorners(const UiRect& rect) {
  const std::array corners = rect.GetWorldCorners();
  return {corners.begin(), corners.end()};
}
}  // namespace

void RegisterUiTypes(TypeRegistry& types) {
  Rows<UiRect> rect = types.Add<UiRect, Component>("UiRect");
  Rows<Transform> transform = types.Extend<Transform>();
  for (const RectField& field : RectFields) {
    rect.Saved(field.name, field.get, field.set);
    transform.Property(
        field.name, [field](const Transform& self) { return (RectOf(self).*field.get)(); },
        [field](Transform& self, Vector2 value) { (RectOf(self).*field.set)(value); });
  }
  rect.Property("rect", &UiRect::GetRect).Method("GetWorldCorners", ListWorldCorners);
  transform.Property("rect", [](const Transform& self) { return RectOf(self).GetRect(); })
      .Method("GetWorldCorners", [](const Transform& self) { return ListWorldCorners(RectOf(self)); });
}
}  // namespace platform
