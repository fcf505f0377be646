#include "ui/controls/toggle_group_wrapper.h"

#include <algorithm>

using namespace platform;

Ref<ToggleWrapper> ToggleGroupWrapper::GetToggle(int32_t index) const {
  return index >= 0 && index < std::ssize(toggles) ? toggles[index] : nullptr;
}

void ToggleGroupWrapper::SetSelectIndex(int32_t value) {
  const Ref<ToggleWrapper> chosen = GetToggle(value);
  if (!chosen) return;
  if (const Ref<ToggleWrapper> last = GetToggle(selectedIndex)) last->SetOn(false);
  selectedIndex = value;  // so the group hears of no change
  chosen->SetOn(true);
  chosen->ToggleCheckmark();
}

void ToggleGroupWrapper::RegisterToggle(ToggleWrapper& toggle) {
  toggle.SetGroup(this);
  RebuildList();
}

void ToggleGroupWrapper::UnregisterToggle(ToggleWrapper& toggle) {
  toggle.SetGroup(nullptr);
  RebuildList();
}

void ToggleGroupWrapper::OnCreated() {
  ToggleGroup::OnCreated();
  selectedIndex = 0;
  for (const Ref<SceneObject>& child : GetOwner().GetChildren()) {
    const Ref<ToggleWrapper> toggle = child->Get<ToggleWrapper>();
    if (!toggle) continue;
    toggle->SetGroup(this);
    toggle->SetOn(false);
    toggle->SetOn(toggles.empty());
    toggle->ToggleCheckmark();
    toggle->valueChanged.Add<&ToggleGroupWrapper::OnToggleChanged>(this);
    toggles.push_back(toggle);
  }
}

void ToggleGroupWrapper::RebuildList() {
  toggles.clear();
  for (const Ref<ToggleWrapper>& toggle : GetOwner().GetAllInChildren<ToggleWrapper>()) {
    toggle->valueChanged.Remove<&ToggleGroupWrapper::OnToggleChanged>(this);
    if (!toggle->GetGroup()) continue;
    toggles.push_back(toggle);
    toggle->valueChanged.Add<&ToggleGroupWrapper::OnToggleChanged>(this);
  }
  selectedIndex = FindFirstOn();
}

int32_t ToggleGroupWrapper::FindFirstOn() const {
  const auto isOn = [](const Ref<ToggleWrapper>& toggle) { return toggle && toggle->IsOn(); };
  const auto found = std::ranges::find_if(toggles, isOn);
  return found == toggles.end() ? -1 : static_cast<int32_t>(found - toggles.begin());
}

void ToggleGroupWrapper::OnToggleChanged(bool isOn) {
  if (!isOn) return;
  const int32_t last = std::exchange(selectedIndex, FindFirstOn());
  if (canRepeatClick || selectedIndex != last) onSelectedIndexChanged.Raise(selectedIndex);
}
