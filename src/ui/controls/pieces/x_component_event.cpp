#include "ui/controls/pieces/x_component_event.h"

#include <algorithm>

#include "foundation/system/engine_prop_utils.h"

namespace ui {
void WarnOfDuplicate(std::string_view listener) {
  constexpr std::string_view Separator = "::";
  const size_t classEnd = std::min(listener.rfind(Separator), listener.size());
  const std::string_view method = listener.substr(std::min(classEnd + Separator.size(), listener.size()));
  platform::EngineLog::Warning(
      fmt::format("重复添加事件监听 Target {} Method {}", listener.substr(0, classEnd), method));
}

void WarnOfDuplicateInEditor(std::string_view listener) {
  if (EnginePropUtils::Instance().Platform == platform::RuntimePlatform::WindowsEditor)
    WarnOfDuplicate(listener);
}
}  // namespace ui
