#include "loader/screens/dialog.h"

#include "foundation/text/default_language.h"
#include "loader/screens/skins.h"
#include "platform/controls/button.h"
#include "platform/core/application.h"
#include "platform/text/label.h"

namespace loader {
using namespace platform;

namespace {
constexpr float ConfirmXBesideCancel = -100;
}

Dialog::Dialog(Texts texts) : texts(std::move(texts)) {}

void Dialog::Attach(Ref<SceneObject> skin) {
  prefab = skin;
  confirm = FindChoice(texts.confirm);
  cancel = FindChoice(texts.cancel);
  message = FindPart<Label>(*prefab, texts.message);
  Close();
  confirm.button->clicked.Add<&Dialog::Answer<true>>(this);
  cancel.button->clicked.Add<&Dialog::Answer<false>>(this);
}

Dialog::Choice Dialog::FindChoice(std::string_view name) const {
  const Ref<Button> button = FindPart<Button>(*prefab, name);
  return {button->GetOwner(), FindPart<Label>(button->GetOwner(), texts.buttonLabel), button};
}

void Dialog::Show(std::string_view msg, Action<bool> answer, std::string_view okText,
                  std::string_view cancelText, bool isCancel) {
  if (!message) return;
  callback = std::move(answer);
  message->SetText(msg);
  confirm.label->SetText(okText.empty() ? texts.defaultOk : okText);
  cancel.label->SetText(cancelText.empty() ? texts.defaultCancel : cancelText);
  MoveToX(confirm.object->GetTransform(), isCancel ? ConfirmXBesideCancel : 0);
  cancel.object->SetActive(isCancel);
  prefab->SetActive(true);
}

void Dialog::AskToRetry(std::string_view msg, Action<> retry) {
  const auto answer = [retry](bool isConfirmed) { isConfirmed ? retry() : Application::Quit(); };
  Show(msg, Action<bool>::Unowned(answer), DefaultLanguage::GetString("try"),
       DefaultLanguage::GetString("exit"), true);
}

void Dialog::ShowAndQuit(std::string_view msg) {
  const auto quit = [](bool) { Application::Quit(); };
  Show(msg, Action<bool>::Unowned(quit), DefaultLanguage::GetString("exit"), "", false);
}

template <bool IsConfirmed> void Dialog::Answer() {
  const Action<bool> answer = callback;  // which may well ask the next question
  Close();
  answer(IsConfirmed);
}

void Dialog::Close() {
  if (prefab) prefab->SetActive(false);
}

void Dialog::Detach() {
  if (confirm.button) confirm.button->clicked.Remove<&Dialog::Answer<true>>(this);
  if (cancel.button) cancel.button->clicked.Remove<&Dialog::Answer<false>>(this);
  confirm = cancel = {};
  message = nullptr;
  callback = nullptr;
}
}  // namespace loader
