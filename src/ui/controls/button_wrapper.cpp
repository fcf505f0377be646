#include "ui/controls/button_wrapper.h"

#include "ui/controls/control_look.h"
#include "ui/controls/text_mesh_wrapper.h"

using namespace platform;

void ButtonWrapper::SetGameStyle(const Component& styleObject) {
  const ButtonWrapper& style = ui::AsStyleFor(*this, styleObject);
  const ui::ImageLook image(GetOwner(), style.GetOwner());
  ui::TakeLook(*this, style, {"gameStyle"});
  image.Take();
  ui::TakeTransition(*this, style);

  const Ref<TextMeshWrapper> text = GetOwner().GetInChildren<TextMeshWrapper>(true);
  const Ref<TextMeshWrapper> styleText = style.GetOwner().GetInChildren<TextMeshWrapper>(true);
  if (!text || !styleText) return;
  text->GetOwner().SetActive(styleText->GetOwner().IsActive());
  text->SetGameStyle(*styleText);
}

void ButtonWrapper::OnPressed(const Pointer& pointer) {
  Button::OnPressed(pointer);
  ClickSound(clickSoundId);
}

void StateButtonWrapper::OnEntered(const Pointer& pointer) {
  ButtonWrapper::OnEntered(pointer);
  ShowState(true);
}

void StateButtonWrapper::OnLeft(const Pointer& pointer) {
  ButtonWrapper::OnLeft(pointer);
  ShowState(false);
}

// No pointer leaves what is hidden.
void StateButtonWrapper::OnDisabled() {
  ButtonWrapper::OnDisabled();
  if (!GetOwner().IsActiveInTree()) ShowState(false);
}

void StateButtonWrapper::ShowState(bool isDown) const {
  if (!upTransform || !downTransform) return;
  upTransform->GetOwner().SetActive(!isDown);
  downTransform->GetOwner().SetActive(isDown);
}
