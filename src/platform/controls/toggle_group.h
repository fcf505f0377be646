#pragma once

#include <vector>

#include "platform/scene/component.h"

namespace platform {
class Toggle;

// Of its toggles at most one is on. That holds for those that are hidden or disabled, too, so that they come
// back as the player's last choice has left them.
class ToggleGroup : public Component {
 public:
  // The same as to set the group of the toggle. Once more does nothing.
  void Register(Toggle& toggle);
  void Unregister(Toggle& toggle);

  // In the order in which they came.
  std::vector<Ref<Toggle>> GetToggles() const;
  bool IsAnyOn() const;
  void SetAllOff();

  // Whether a click can switch off the one that is on. Whoever sets the toggle itself always can.
  bool allowsNone = false;

 private:
  friend class Toggle;

  void Take(Toggle& toggle);
  void Drop(Toggle& toggle);
  void SwitchOffOthers(Toggle& chosen);

  std::vector<Ref<Toggle>> toggles;  // some may be gone
};
}  // namespace platform
