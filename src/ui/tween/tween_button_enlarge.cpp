#include "ui/tween/tween_button_enlarge.h"

#include <utility>

#include "platform/ui/ui_rect.h"
#include "ui/tween/object_tweens.h"

using namespace platform;

namespace {
// Where a tween leads the button, whose usual size is known so far, or how large it rests.
Vector3 FindGoal(const SceneObject& button, Vector3 usualScale) {
  const Ref<VUzidObjectTweenScale> scripted = button.Get<VUzidObjectTweenScale>();
  if (scripted && scripted->IsTweening()) return scripted->GetGoal(usualScale);
  const Ref<ScaleTween> tween = button.Get<ScaleTween>();
  return tween && tween->IsEnabled() ? tween->GetGoal() : button.GetTransform().GetLocalScale();
}
}  // namespace

void TweenButtonEnlarge::OnCreated() {
  firstTween = GetOwner().Get<ScaleTween>();
  UiRect& rect = UiRect::Of(GetOwner());
  Transform& transform = GetTransform();
  ledTo = usualScale = transform.GetLocalScale();
  FollowOthers();
  const Vector2 size = rect.GetSizeDelta();
  canPlay = size.x * usualScale.x <= TARGET_SIDE_MAX && size.y * usualScale.y <= TARGET_SIDE_MAX;
  if (!canPlay) return;

  const Vector2 middle = rect.GetRect().Min() + rect.GetRect().Size() / 2;
  const Vector3 fromPivot = Scale(usualScale, {middle.x, middle.y, 0});
  const Vector3 place = transform.GetLocalPosition() + transform.GetLocalRotation() * fromPivot;
  rect.SetPivot(PIVOT_CENTER);
  transform.SetLocalPosition(place);
}

void TweenButtonEnlarge::OnDisabled() {
  isPressed = false;  // nobody tells a hidden button that the finger has left
  if (!firstTween || !firstTween->IsEnabled()) return;
  FollowOthers();
  firstTween->SetEnabled(false);
  GetTransform().SetLocalScale(usualScale);
}

void TweenButtonEnlarge::OnPressed(const Pointer& /*pointer*/) {
  if (!Answers()) return;
  isPressed = true;
  Grow();
}

// Also if it has been locked, or hidden and shown again, since it was pressed.
void TweenButtonEnlarge::OnReleased(const Pointer& /*pointer*/) {
  if (std::exchange(isPressed, false) || Answers()) Shrink();
}

void TweenButtonEnlarge::OnEntered(const Pointer& /*pointer*/) {
  if (isPressed) Grow();
}

void TweenButtonEnlarge::OnLeft(const Pointer& /*pointer*/) {
  if (isPressed) Shrink();
}

void TweenButtonEnlarge::Lead(float rate, float seconds, TweenCurve curve) {
  FollowOthers();
  ledTo = usualScale * rate;
  ScaleTween::Begin(GetOwner(), seconds, ledTo)->curve = curve;
}

void TweenButtonEnlarge::FollowOthers() {
  const Vector3 goal = FindGoal(GetOwner(), usualScale);
  if (goal != ledTo) usualScale = goal;
}
