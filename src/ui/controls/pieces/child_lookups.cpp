#include "ui/controls/pieces/child_lookups.h"

#include <fmt/format.h>

#include "platform/core/stack_trace.h"

namespace ui {
void WarnOfMissingChild(const platform::SceneObject& host, std::string_view childName) {
  platform::EngineLog::Warning(
      fmt::format("未找到GameObject {} 的名为 {} 的次级GameObject！", host.GetName(), childName));
}

void WarnOfMissingComponent(const platform::SceneObject& host, const std::type_info& type) {
  platform::EngineLog::Warning(
      fmt::format("未找到GameObject {} 上类型为 {} 的Component", host.GetName(), platform::ClassName(type)));
}
}  // namespace ui
