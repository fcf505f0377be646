#include "ui/widgets/raycast_target_helper.h"

#include "foundation/text/a10001.h"
#include "platform/ui/ui_rect.h"
#include "ui/widgets/x_button_hit_area.h"

using namespace platform;

namespace {
struct HitAreaNames : foundation::Names<HitAreaNames> {
  const std::string HitArea = Text(20017);
};
}  // namespace

void RaycastTargetHelper::AddHitArea(SceneObject& go, Vector2 size, Vector2 offset) {
  const std::string& name = HitAreaNames::Instance().HitArea;
  const Ref<UiRect> outer = go.Get<UiRect>();
  if (!outer || go.FindChild(name)) return;
  const Ref<SceneObject> area = SceneObject::Create(name, go);
  UiRect& rect = UiRect::Of(*area);
  rect.SetAnchorMin(outer->GetAnchorMin());
  rect.SetAnchorMax(outer->GetAnchorMax());
  rect.SetAnchoredPosition(offset);
  rect.SetSizeDelta(size);
  area->Add<XButtonHitArea>();
}
