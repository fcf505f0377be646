#pragma once

namespace platform {
class TypeRegistry;
}

namespace ui {
// The widgets, for scripts and descriptions.
void RegisterWidgetTypes(platform::TypeRegistry& types);
}  // namespace ui
