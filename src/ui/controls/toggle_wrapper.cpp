#include "ui/controls/toggle_wrapper.h"

#include "ui/controls/control_look.h"
#include "ui/controls/pieces/wrapper_helper.h"

using namespace platform;

void ToggleWrapper::ToggleCheckmark() const {
  if (checkmark) checkmark->SetActive(IsOn());
  if (background) background->SetActive(!IsOn());
}

void ToggleWrapper::SetGameStyle(const Component& styleObject) {
  const ToggleWrapper& style = ui::AsStyleFor(*this, styleObject);
  const auto lookOf = [&](std::string_view child) {
    return ui::ImageLook(WrapperHelper::GetChild(GetOwner(), child),
                         WrapperHelper::GetChild(style.GetOwner(), child));
  };
  const ui::ImageLook looks[] = {lookOf(CHILD_BACK), lookOf(CHILD_CHECKMARK)};
  ui::TakeLook(*this, style, {"gameStyle"});
  ui::TakeTransition(*this, style);
  for (const ui::ImageLook& look : looks) look.Take();
}

void ToggleWrapper::OnCreated() {
  Toggle::OnCreated();
  checkmark = WrapperHelper::GetChild(GetOwner(), CHILD_CHECKMARK);
  background = WrapperHelper::GetChild(GetOwner(), CHILD_BACK);
  transition.mode = TransitionMode::None;
  fadesMark = false;
  ToggleCheckmark();
  valueChanged.Add<&ToggleWrapper::OnValueChanged>(this);
}

void ToggleWrapper::OnValueChanged(bool /*isOn*/) {
  ToggleCheckmark();
  ClickSound(clickSoundId);
}
