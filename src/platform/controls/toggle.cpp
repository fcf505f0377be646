/*
 * Switches a state by click or call, and fades the mark with it. Clicks go through `SetOn` unless
 * the group keeps the toggle on. The group and the toggle call each other: switching on turns the
 * others off, and joining can turn this one off.
 */
#include "platform/controls/toggle.h"

#include <utility>

#include "platform/controls/toggle_group.h"

namespace platform {
void Toggle::SetOn(bool on) {
  // The state changes before anyone is told, so a listener that sets the same state again ends
  // here.
  if (std::exchange(isOn, on) == on) return;
  if (on && group) group->SwitchOffOthers(*this);
  // A listener of the others may have switched it back, and that has been told.
  if (isOn == on) Tell(valueChanged, on);
}

void Toggle::SetGroup(Ref<ToggleGroup> value) {
  if (value == group) return;
  if (group) group->Drop(*this);
  group = value;
  if (group) group->Take(*this);
}

void Toggle::SetMark(Ref<Graphic> value) {
  mark = value;
  if (mark) ShowBy(*mark);
}

StateLook Toggle::GetLook(const Graphic& shown) {
  StateLook look = Selectable::GetLook(shown);
  if (mark.Get() != &shown) return look;
  constexpr float FadeSeconds = 0.1f;
  const Color veil = markFade.Look(isOn ? Color::White : Color{1, 1, 1, 0}, fadesMark ? FadeSeconds : 0);
  look.tint = Scale(look.tint, veil);
  return look;
}

void Toggle::OnClicked(const Pointer& pointer) {
  if (!Answers(pointer) || pointer.isDragging) return;
  if (IsKeptOn()) {
    Tell(valueChanged, true);
  } else {
    SetOn(!isOn);
  }
}

bool Toggle::IsKeptOn() const { return isOn && group && group->IsEnabled() && !group->allowsNone; }
}  // namespace platform
