/*
 * Keeps the list of toggles that belong together and switches off those that lose to a new choice.
 * Membership changes run through `Toggle::SetGroup`, which calls `Drop` and `Take`, so the list
 * and the toggle's own field agree. Loops that switch toggles walk a copy, because listeners may
 * alter the list meanwhile.
 */
#include "platform/controls/toggle_group.h"

#include <algorithm>

#include "platform/controls/toggle.h"

namespace platform {
void ToggleGroup::Register(Toggle& toggle) { toggle.SetGroup(this); }

void ToggleGroup::Unregister(Toggle& toggle) {
  if (toggle.GetGroup() == this) toggle.SetGroup(nullptr);
}

std::vector<Ref<Toggle>> ToggleGroup::GetToggles() const {
  std::vector<Ref<Toggle>> present;
  std::ranges::copy_if(toggles, std::back_inserter(present), &Ref<Toggle>::operator bool);
  return present;
}

bool ToggleGroup::IsAnyOn() const {
  return std::ranges::any_of(toggles, [](const Ref<Toggle>& toggle) { return toggle && toggle->IsOn(); });
}

// A listener may switch, move or destroy any of them.
void ToggleGroup::SetAllOff() {
  for (const Ref<Toggle>& toggle : GetToggles()) {
    if (toggle) toggle->SetOn(false);
  }
}

void ToggleGroup::Take(Toggle& toggle) {
  // Asked before the toggle joins the list, or it would count itself as the other one that is on.
  const bool isOneTooMany = IsEnabled() && toggle.IsOn() && IsAnyOn();
  std::erase(toggles, Ref<Toggle>());
  toggles.emplace_back(toggle);
  if (isOneTooMany) toggle.SetOn(false);
}

void ToggleGroup::Drop(Toggle& toggle) { std::erase(toggles, Ref(toggle)); }

void ToggleGroup::SwitchOffOthers(Toggle& chosen) {
  // While the group is disabled, several toggles may be on at once.
  if (!IsEnabled()) return;
  for (const Ref<Toggle>& toggle : GetToggles()) {
    if (!chosen.IsOn()) return;  // a listener has chosen another one
    if (toggle && toggle != chosen && toggle->GetGroup() == this) toggle->SetOn(false);
  }
}
}  // namespace platform
