/*
 * Gives the shared `Dialog` its texts and an object that survives a change of scene. The object
 * can be exchanged for another skin until `Dispose` destroys it.
 */
#include "loader/screens/confirm_box.h"

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"

using namespace platform;

namespace {
struct BoxNames : foundation::Names<BoxNames> {
  const loader::Dialog::Texts Texts{.message = Text(278),
                                    .confirm = Text(279),
                                    .cancel = Text(280),
                                    .buttonLabel = "Text",
                                    .defaultOk = "OK",
                                    .defaultCancel = "Cancel"};
};
}  // namespace

ConfirmBox::ConfirmBox(Ref<SceneObject> dialog) : Installed(BoxNames::Instance().Texts) {
  dialog->Persist();
  Attach(dialog);
}

void ConfirmBox::UpdateSkin(Ref<SceneObject> skin) {
  if (!skin) return LoggerHelper::Error("[ConfirmBox]皮肤为空，无法更换！");
  if (isDisposed) return;
  Detach();
  // The current object may be handed in again as the new skin, and must then survive to be
  // attached.
  if (skin != prefab) Destroy(prefab);
  Attach(skin);
}

void ConfirmBox::Dispose() {
  Close();
  Detach();
  // `Detach` leaves `prefab` set, so it is emptied here and keeps no reference to the destroyed
  // object.
  Destroy(std::exchange(prefab, nullptr));
  isDisposed = true;
}
