#include "ui/widgets/rotator.h"

#include <cmath>

#include "platform/ui/ui_rect.h"

using namespace platform;

void Rotator::OnCreated() {
  UiRect& rect = UiRect::Of(GetOwner());
  const Vector2 size = rect.GetSizeDelta();
  rect.SetAnchoredPosition(rect.GetAnchoredPosition() + Vector2{size.x, -size.y} / 2);
  rect.SetPivot({0.5f, 0.5f});
}

void Rotator::SetAngleZ(float angle) {
  angleZ = std::fmod(angle, 360.0f);
  GetTransform().SetLocalEulerAngles({0, 0, angleZ});
}
