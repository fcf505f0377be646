#include "combat/managers/control_ui.h"

#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"

namespace {
struct InterfaceNames : foundation::Names<InterfaceNames> {
  const std::string CSCALL_CONTROL_UI = Text(148);
};
}  // namespace

void ControlUI(bool isShown, InterfacePart part) {
  TellScripts(InterfaceNames::Instance().CSCALL_CONTROL_UI, isShown, static_cast<int32_t>(part));
}
