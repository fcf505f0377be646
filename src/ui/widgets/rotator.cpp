#include "ui/widgets/rotator.h"

#include <cmath>

#include "platform/ui/ui_rect.h"

using namespace platform;

void Rotator::OnCreated() {
  constexpr Vector2 Middle{0.5f, 0.5f};
  UiRect& rect = UiRect::Of(GetOwner());
  // The rectangle stays where it is.
  const Vector2 way = Scale(Middle - rect.GetPivot(), rect.GetSizeDelta());
  rect.SetAnchoredPosition(rect.GetAnchoredPosition() + way);
  rect.SetPivot(Middle);
}

void Rotator::SetAngleZ(float angle) {
  angleZ = std::fmod(angle, 360.0f);
  GetTransform().SetLocalEulerAngles({0, 0, angleZ});
}
