#include "ui/tween/tween_button_enlarge.h"

#include <utility>

#include "platform/ui/ui_rect.h"
#include "ui/tween/object_tweens.h"

using namespace platform;

namespace {
// So lists hide their rows until they use them again.
bool IsHidden(Vector3 scale) { return scale.x == 0 || scale.y == 0; }

// The scale of the button now, or 1 if that won't last, as while the button pops in, pulses or is hidden.
Vector3 FindUsualScale(const SceneObject& button) {
  const Vector3 scale = button.GetTransform().GetLocalScale();
  const Ref<VUzidObjectTweenScale> scripted = button.Get<VUzidObjectTweenScale>();
  const Ref<ScaleTween> tween = button.Get<ScaleTween>();
  const bool isLed = (scripted && scripted->IsTweening()) || (tween && tween->IsEnabled());
  return isLed || IsHidden(scale) ? Vector3::One : scale;
}
}  // namespace

void TweenButtonEnlarge::OnCreated() {
  firstTween = GetOwner().Get<ScaleTween>();
  UiRect& rect = UiRect::Of(GetOwner());
  Transform& transform = GetTransform();
  usualScale = FindUsualScale(GetOwner());
  formerPivot = rect.GetPivot();
  const Vector2 size = rect.GetSizeDelta();
  canPlay = size.x * usualScale.x <= TARGET_SIDE_MAX && size.y * usualScale.y <= TARGET_SIDE_MAX;
  if (!canPlay) return;

  const Vector2 middle = rect.GetRect().Min() + rect.GetRect().Size() / 2;
  const Vector3 fromPivot = Scale(usualScale, {middle.x, middle.y, 0});
  const Vector3 place = transform.GetLocalPosition() + transform.GetLocalRotation() * fromPivot;
  rect.SetPivot(PIVOT_CENTER);
  transform.SetLocalPosition(place);
}

Vector2 TweenButtonEnlarge::GetFormerPivot(const UiRect& rect) {
  const Vector2 pivot = rect.GetPivot();
  const auto button = pivot == PIVOT_CENTER ? rect.GetOwner().Get<TweenButtonEnlarge>() : nullptr;
  return button ? button->formerPivot : pivot;
}

void TweenButtonEnlarge::Rest() {
  isPressed = false;
  if (const Ref<ScaleTween> tween = GetOwner().Get<ScaleTween>()) tween->SetEnabled(false);
  GetTransform().SetLocalScale(usualScale);
}

void TweenButtonEnlarge::OnDisabled() {
  isPressed = false;  // nobody tells a hidden button that the finger has left
  if (firstTween && firstTween->IsEnabled()) Rest();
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
  if (IsHidden(GetTransform().GetLocalScale())) return;
  ScaleTween::Begin(GetOwner(), seconds, usualScale * rate)->curve = curve;
}
