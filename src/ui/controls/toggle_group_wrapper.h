#pragma once

#include <cstdint>
#include <vector>

#include "platform/controls/toggle_group.h"
#include "ui/controls/toggle_wrapper.h"

// A row of toggles of which one is chosen, at first the first. It knows the toggles among its own children.
class ToggleGroupWrapper : public platform::ToggleGroup {
 public:
  const std::vector<platform::Ref<ToggleWrapper>>& GetToggleList() const { return toggles; }
  // Null beyond the end.
  platform::Ref<ToggleWrapper> GetToggle(int32_t index) const;

  // Which toggle is on, or -1.
  int32_t GetSelectIndex() const { return selectedIndex; }
  // Ignores an index outside the list. Nobody hears of it, unless repeated clicks are told.
  void SetSelectIndex(int32_t value);

  // Afterwards the list holds the toggles of all groups on its object and below, without those that are not
  // active.
  void RegisterToggle(ToggleWrapper& toggle);
  void UnregisterToggle(ToggleWrapper& toggle);

  // Whether its object is switched on.
  bool IsVisible() const { return GetOwner().IsActive(); }
  void SetVisible(bool on) { GetOwner().SetActive(on); }

  bool canRepeatClick = false;  // a click on the chosen one is told, too
  platform::Event<int32_t> onSelectedIndexChanged;

 protected:
  void OnCreated() override;

 private:
  void RebuildList();
  int32_t FindFirstOn() const;
  void OnToggleChanged(bool isOn);

  std::vector<platform::Ref<ToggleWrapper>> toggles;
  int32_t selectedIndex = -1;
};
