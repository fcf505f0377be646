/*
 * Builds a dialog from a built-in template and lets another skin take its place. Template and
 * texts come from the text table, and `Dialog` does the rest.
 */
#include "loader/screens/default_confirm_box.h"

#include "foundation/log/driver_logger.h"
#include "foundation/text/a10001.h"
#include "loader/screens/skins.h"

using namespace platform;

namespace {
struct BootBoxNames : foundation::Names<BootBoxNames> {
  const std::string Template = Text(586);
  const loader::Dialog::Texts Texts{.message = Text(587),
                                    .confirm = Text(588),
                                    .cancel = Text(590),
                                    .buttonLabel = Text(589),
                                    .defaultOk = Text(584),
                                    .defaultCancel = Text(585)};
};
}  // namespace

DefaultConfirmBox::DefaultConfirmBox() : Dialog(BootBoxNames::Instance().Texts) {
  Attach(loader::MakeScreen(BootBoxNames::Instance().Template));
}

void DefaultConfirmBox::UpdateSkin(Ref<SceneObject> skin) {
  if (!skin) return DriverLogger::Error("[DefaultConfirmBox]皮肤为空，无法更换！");
  // Detached first, because the old object lives on and its buttons would otherwise still reach
  // this dialog.
  Detach();
  Attach(skin);
}
