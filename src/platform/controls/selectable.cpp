#include "platform/controls/selectable.h"

#include "platform/animation/animator.h"
#include "platform/core/waits.h"

namespace platform {
void Selectable::SetGraphic(Ref<Graphic> value) {
  graphic = value;
  if (graphic) ShowBy(*graphic);
}

StateLook Selectable::GetLook(const Graphic& shown) {
  if (GetGraphic().Get() != &shown) return {};
  const bool hasColors = transition.mode == TransitionMode::Colors;
  const bool hasSprites = transition.mode == TransitionMode::Sprites;
  const Color tint = hasColors ? Choose(transition.colors) * transition.colorMultiplier : Color::White;
  return {fade.Look(tint, transition.fadeSeconds), hasSprites ? Choose(transition.sprites) : nullptr};
}

void Selectable::Note(const Pointer& pointer, Leader& leader, bool isThere) {
  if (!pointer.IsPrimary() || leader.value_or(pointer.id) != pointer.id) return;
  leader = isThere ? Leader(pointer.id) : std::nullopt;
  FollowState();
}

template <class Look> const Look& Selectable::Choose(const StateLooks<Look>& looks) const {
  if (!IsRunning()) return looks.normal;
  if (!IsInteractable()) return looks.disabled;
  if (presser) return looks.pressed;
  return hoverer ? looks.highlighted : looks.normal;
}

// Nobody tells when a control gets locked, so one whose look must be sent asks in each frame.
void Selectable::FollowState() {
  if (transition.mode == TransitionMode::Animation && triggers.IsDone()) triggers = Start(SendTriggers());
}

Routine<> Selectable::SendTriggers() {
  if (lastTrigger.empty()) lastTrigger = transition.triggers.normal;  // with which animators begin
  // Who opens a panel often locks or unlocks it at once, and animators obey two triggers of a frame in their
  // own order.
  co_await NextFrame();
  while (transition.mode == TransitionMode::Animation) {
    const std::string& trigger = Choose(transition.triggers);
    const Ref<Animator> animator = trigger == lastTrigger ? nullptr : GetOwner().Get<Animator>();
    if (animator) {
      lastTrigger = trigger;
      if (!trigger.empty()) animator->SetTrigger(trigger);
    }
    co_await NextFrame();
  }
}
}  // namespace platform
