#pragma once

#include "platform/tween/scale_tween.h"
#include "platform/ui/pointer.h"
#include "ui/controls/button_wrapper.h"

// Makes a button grow about its middle while a finger is on it. How large the button is counts only when this
// is created.
class TweenButtonEnlarge final : public platform::Component,
                                 public platform::PressHandler,
                                 public platform::HoverHandler {
 public:
  static constexpr float EXTAND_RATE = 1.1f;  // of the usual scale, while it is pressed
  static constexpr float ORIGN_RATE = 1;
  static constexpr float TARGET_SIDE_MAX = 400;  // wider or higher buttons stay as they are
  static constexpr platform::Vector2 PIVOT_CENTER{0.5f, 0.5f};

  // The pivot that a rectangle had before such a component moved it to the middle, or has if none did.
  static platform::Vector2 GetFormerPivot(const platform::UiRect& rect);

  // Has the button back at its usual size at once, and forgets the press.
  void Rest();

  platform::Ref<ButtonWrapper> button;  // if given, this rests while that is locked

 private:
  void OnCreated() override;
  // Back to the usual size at once, but only while a tween plays that was there before this. So a button that
  // is hidden while it is pressed may stay large until the next press.
  void OnDisabled() override;

  void OnPressed(const platform::Pointer& pointer) override;
  void OnReleased(const platform::Pointer& pointer) override;
  void OnEntered(const platform::Pointer& pointer) override;
  void OnLeft(const platform::Pointer& pointer) override;

  bool Answers() const { return canPlay && (!button || button->IsInteractable()); }
  void Grow() { Lead(EXTAND_RATE, 0.1f, platform::TweenCurve::EaseOut); }
  void Shrink() { Lead(ORIGN_RATE, 0.5f, platform::TweenCurve::BounceIn); }
  void Lead(float rate, float seconds, platform::TweenCurve curve);

  platform::Vector3 usualScale{1, 1, 1};
  platform::Vector2 formerPivot = PIVOT_CENTER;
  bool canPlay = true;
  bool isPressed = false;
  platform::Ref<platform::ScaleTween> firstTween;
};
