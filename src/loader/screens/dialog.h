#pragma once

#include <string>
#include <string_view>

#include "platform/core/delegate.h"
#include "platform/scene/scene_object.h"

namespace platform {
class Button;
class Label;
}  // namespace platform

namespace loader {
// A message with a confirm button and, if asked for, a cancel button: all that the two confirm boxes share.
class Dialog : public platform::Object {
 public:
  struct Texts {
    std::string message;  // the first four name children
    std::string confirm;
    std::string cancel;
    std::string buttonLabel;
    std::string defaultOk;
    std::string defaultCancel;
  };

  // `answer` gets true for confirm, once the dialog is hidden. An empty button text is the default one. There
  // is no queue: an open question is replaced, and never answered. A disposed dialog shows nothing.
  void Show(std::string_view msg, platform::Action<bool> answer, std::string_view okText,
            std::string_view cancelText, bool isCancel);
  // Shows the message with the buttons "try" and "exit". The latter quits.
  void AskToRetry(std::string_view msg, platform::Action<> retry);
  // Shows the message with the button "exit" alone.
  void ShowAndQuit(std::string_view msg);
  bool IsShown() const { return prefab && prefab->IsActive(); }
  // Hides the dialog without an answer.
  void Close();

  platform::Ref<platform::SceneObject> prefab;

 protected:
  struct Choice {
    platform::Ref<platform::SceneObject> object;
    platform::Ref<platform::Label> label;
    platform::Ref<platform::Button> button;
  };

  explicit Dialog(Texts texts);

  // Takes `skin` as its object, hides it and listens to its buttons. Raises if it lacks a part.
  void Attach(platform::Ref<platform::SceneObject> skin);
  // Lets go of the buttons and forgets the parts and the open question. The object stays as it is.
  void Detach();

  Choice confirm;

 private:
  Choice FindChoice(std::string_view name) const;
  template <bool IsConfirmed> void Answer();

  const Texts texts;
  Choice cancel;
  platform::Ref<platform::Label> message;
  platform::Action<bool> callback;
};
}  // namespace loader
