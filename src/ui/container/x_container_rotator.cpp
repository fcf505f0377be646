#include "ui/container/x_container_rotator.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/system/engine_prop_utils.h"
#include "platform/math/scalar.h"
#include "platform/ui/ui_rect.h"

using namespace platform;

void XContainerRotator::OnDragBegan(const Pointer& pointer) {
  if (!dragable || !pointer.IsPrimary() || !IsActive()) return;
  const std::optional<Vector2> place = PlaceInParent(pointer);
  if (!place) return;
  isDragging = true;
  const Vector3 middle = GetTransform().GetLocalPosition();
  center = {middle.x, middle.y};
  dragStart = AngleOf(*place);
}

void XContainerRotator::OnDragEnded(const Pointer& pointer) {
  if (!std::exchange(isDragging, false)) return;
  if (const std::optional<Vector2> place = PlaceInParent(pointer)) StartTurn(AngleOf(*place) - dragStart);
}

std::optional<Vector2> XContainerRotator::PlaceInParent(const Pointer& pointer) const {
  const std::optional<Vector2> own =
      UiRect::Of(GetOwner()).ScreenToLocal(pointer.position, pointer.pressCamera);
  if (!own) return std::nullopt;
  const Transform& transform = GetTransform();
  const Vector3 place = transform.GetLocalPosition() +
                        transform.GetLocalRotation() * Scale(transform.GetLocalScale(), {own->x, own->y, 0});
  return Vector2{place.x, place.y};
}

float XContainerRotator::AngleOf(Vector2 place) const {
  return ToDegrees(std::atan2(place.y - center.y, place.x - center.x));
}

void XContainerRotator::StartTurn(float sweptAngle) {
  constexpr float FullTurn = 360, UprightWithin = 1, AtEndWithin = 0.5f;
  turnStart = GetTransform().GetEulerAngles().z;
  if (isClockwise && turnStart <= UprightWithin) turnStart += FullTurn;  // it goes down from there

  const auto isAt = [&](float end) {
    return std::abs(std::fmod(end + FullTurn - turnStart, FullTurn)) < AtEndWithin;
  };
  const float fromUpright = isClockwise ? -sweptAngle : sweptAngle;
  isMoving = !(isAt(0) && fromUpright < 0) && !(isAt(maxRotation) && fromUpright > 0);

  const float goal = turnStart + sweptAngle;
  turn = isClockwise ? std::max(std::min(goal, FullTurn), maxRotation + FullTurn)
                     : std::min(std::max(goal, 0.0f), maxRotation);
  turn -= turnStart;
  turned = 0;
}

void XContainerRotator::OnFrame() {
  constexpr float SmoothSeconds = 0.3f, SlowestStep = 0.1f;
  const float deltaTime = EnginePropUtils::Instance().deltaTime;
  if (!isMoving || deltaTime <= 0) return;  // a pause isn't the end

  turned = SmoothDamp(turned, turn, velocity, SmoothSeconds, deltaTime);
  GetTransform().SetEulerAngles({0, 0, turnStart + turned});
  if (!isChildrenRotate) {
    for (const Ref<SceneObject>& child : GetOwner().GetChildren()) child->GetTransform().SetEulerAngles({});
  }
  const float measured = GetTransform().GetEulerAngles().z - turnStart;
  if (std::abs(measured - lastTurned) < SlowestStep) return RotateComplete();
  lastTurned = measured;
}
