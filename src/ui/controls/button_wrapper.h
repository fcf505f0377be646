#pragma once

#include <cstdint>
#include <string>

#include "platform/controls/button.h"
#include "ui/controls/control_hooks.h"
#include "ui/controls/game_style.h"

// The button of the game's layouts.
class ButtonWrapper : public platform::Button, public IGameStyleComponent {
 public:
  static constexpr auto& ClickSound = ui::PlayClick;

  void SetInteractable(bool state) { interactable = state; }
  // Takes over the size and the look of the button, of the image on it, and of the text in it, if both have
  // one.
  void SetGameStyle(const platform::Component& styleObject) override;

  int32_t clickSoundId = 1;  // it sounds at each press, also while the button is locked
  bool hasClickAnim = true;  // it grows under the finger, once a script listens to it
  std::string guideName;     // for scripts

 protected:
  void OnPressed(const platform::Pointer& pointer) override;
};

// A button that shows one of two objects: `downTransform` while a pointer is over it, else `upTransform`.
class StateButtonWrapper : public ButtonWrapper {
 public:
  platform::Ref<platform::Transform> upTransform, downTransform;  // nothing changes unless both are set

 protected:
  void OnDisabled() override;
  void OnEntered(const platform::Pointer& pointer) override;
  void OnLeft(const platform::Pointer& pointer) override;

 private:
  void ShowState(bool isDown) const;
};
