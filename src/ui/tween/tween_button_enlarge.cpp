#include "ui/tween/tween_button_enlarge.h"

#include "platform/ui/ui_rect.h"

using namespace platform;

void TweenButtonEnlarge::OnCreated() {
  firstTween = GetOwner().Get<ScaleTween>();
  UiRect& rect = UiRect::Of(GetOwner());
  Transform& transform = GetTransform();
  usualScale = transform.GetLocalScale();
  const Vector2 size = rect.GetSizeDelta();
  canPlay = size.x * usualScale.x <= TARGET_SIDE_MAX && size.y * usualScale.y <= TARGET_SIDE_MAX;
  if (!canPlay) return;

  const Vector2 middle = rect.GetRect().Min() + rect.GetRect().Size() / 2;
  const Vector3 fromPivot = Scale(usualScale, {middle.x, middle.y, 0});
  const Vector3 place = transform.GetLocalPosition() + transform.GetLocalRotation() * fromPivot;
  rect.SetPivot({0.5f, 0.5f});
  transform.SetLocalPosition(place);
}

void TweenButtonEnlarge::OnDisabled() {
  if (!firstTween || !firstTween->IsEnabled()) return;
  firstTween->SetEnabled(false);
  GetTransform().SetLocalScale(usualScale);
}

void TweenButtonEnlarge::OnPressed(const Pointer& /*pointer*/) {
  if (!Answers()) return;
  isPressed = true;
  Grow();
}

void TweenButtonEnlarge::OnReleased(const Pointer& /*pointer*/) {
  if (!Answers()) return;
  isPressed = false;
  Shrink();
}

void TweenButtonEnlarge::OnEntered(const Pointer& /*pointer*/) {
  if (isPressed) Grow();
}

void TweenButtonEnlarge::OnLeft(const Pointer& /*pointer*/) {
  if (isPressed) Shrink();
}

void TweenButtonEnlarge::Grow() {
  ScaleTween::Begin(GetOwner(), 0.1f, usualScale * EXTAND_RATE)->curve = TweenCurve::EaseOut;
}

void TweenButtonEnlarge::Shrink() {
  ScaleTween::Begin(GetOwner(), 0.5f, usualScale)->curve = TweenCurve::BounceIn;
}
