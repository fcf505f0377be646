/*
 * Turns presses and drags into a value, and places the handle by it. A press stores the grip that
 * later drags subtract, so it has to come first. Both end in `Set`, which limits the value, moves
 * the handle and then tells the listeners.
 */
#include "platform/controls/sliding_control.h"

#include <cmath>

#include "platform/ui/ui_rect.h"

namespace platform {
void SlidingControl::SetValue(float input) {
  if (GetOwner().IsTemplate()) {
    value = input;
  } else {
    Set(input, true);
  }
}

void SlidingControl::Set(float input, bool sendCallback) {
  const float next = std::isnan(input) ? value : Limit(input);
  if (next == value) return;
  value = next;
  Show();
  if (sendCallback) Tell(valueChanged, next);
}

const SceneObject& SlidingControl::GetTrack() const {
  const Ref<SceneObject> parent = handle ? handle->GetParent() : nullptr;
  return parent ? *parent : GetOwner();
}

void SlidingControl::Show() const {
  if (handle) PlaceAlong(*handle, direction, GetHandleStart(), GetHandleStart() + GetHandleLength());
}

void SlidingControl::OnEnabled() {
  Selectable::OnEnabled();
  Show();
}

void SlidingControl::OnPressed(const Pointer& pointer) {
  Selectable::OnPressed(pointer);
  const std::optional<float> along = FindAlong(GetTrack(), direction, pointer);
  if (!along || !IsLedBy(pointer)) return;
  const UiRect* const rect = handle ? UiRect::On(*handle) : nullptr;
  const auto point = rect ? rect->ScreenToLocal(pointer.position, pointer.pressCamera) : std::nullopt;
  const bool isOnHandle = point && rect->GetRect().Contains(*point);
  // Held at 0.5 while the handle starts at 0.4, the grip is 0.1, so a drag to 0.7 starts the
  // handle at 0.6. A press beside the handle centres it on the pointer instead.
  grip = isOnHandle ? *along - GetHandleStart() : GetHandleLength() / 2;
  if (!isOnHandle && Answers(pointer)) Follow(pointer);
}

void SlidingControl::OnDragged(const Pointer& pointer) {
  if (IsLedBy(pointer) && Answers(pointer)) Follow(pointer);
}

// A template may hold a value outside its limits, so the copy is limited here, without telling
// listeners.
void SlidingControl::FinishCopy(const Component& /*source*/) { value = Limit(value); }

void SlidingControl::Follow(const Pointer& pointer) {
  if (const std::optional<float> along = FindAlong(GetTrack(), direction, pointer))
    Set(GetValueAt(Clamp01(*along - grip)), true);
}
}  // namespace platform
