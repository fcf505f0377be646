#pragma once

namespace platform {
class TypeRegistry;
}

namespace ui {
// The widgets, for scripts and descriptions.
void RegisterWidgetTypes(platform::TypeRegistry& types);

// Its parts.
void RegisterControlWidgets(platform::TypeRegistry& types);
void RegisterPointerWidgets(platform::TypeRegistry& types);
void RegisterLists(platform::TypeRegistry& types);
}  // namespace ui
