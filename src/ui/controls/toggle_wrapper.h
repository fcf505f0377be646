#pragma once

#include <cstdint>
#include <string_view>

#include "platform/controls/toggle.h"
#include "ui/controls/control_hooks.h"
#include "ui/controls/game_style.h"

// The toggle of the game's layouts. It shows one of two children, either of which may be missing.
class ToggleWrapper : public platform::Toggle, public IGameStyleComponent {
 public:
  static constexpr std::string_view CHILD_CHECKMARK = "Checkmark";  // shows while it is on
  static constexpr std::string_view CHILD_BACK = "Background";      // shows while it is off

  static constexpr auto& ClickSound = ui::PlayClick;

  // Shows the child of the present state.
  void ToggleCheckmark() const;

  // Whether its object is switched on.
  bool IsVisible() const { return GetOwner().IsActive(); }
  void SetVisible(bool on) { GetOwner().SetActive(on); }
  void SetInteractable(bool state) { interactable = state; }

  // Takes over the look of the toggle, and size and look of both children. Raises if one of them is missing.
  void SetGameStyle(const platform::Component& styleObject) override;

  int32_t clickSoundId = 1;  // it sounds at each change

 protected:
  void OnCreated() override;

 private:
  void OnValueChanged(bool isOn);

  platform::Ref<platform::SceneObject> checkmark, background;
};
