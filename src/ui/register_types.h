#pragma once

namespace platform {
class TypeRegistry;
}

namespace ui {
// The widgets, for scripts and descriptions.
void RegisterWidgetTypes(platform::TypeRegistry& types);

// Its parts.
void RegisterContainers(platform::TypeRegistry& types);
void RegisterTweens(platform::TypeRegistry& types);
void RegisterFillBars(platform::TypeRegistry& types);
void RegisterIcons(platform::TypeRegistry& types);
void RegisterScrolling(platform::TypeRegistry& types);
void RegisterPages(platform::TypeRegistry& types);
void RegisterSmallWidgets(platform::TypeRegistry& types);
void RegisterScreenWidgets(platform::TypeRegistry& types);
void RegisterControlWidgets(platform::TypeRegistry& types);
void RegisterPointerWidgets(platform::TypeRegistry& types);
void RegisterLists(platform::TypeRegistry& types);
void RegisterListVariants(platform::TypeRegistry& types);
void RegisterMenus(platform::TypeRegistry& types);
void RegisterMovingWidgets(platform::TypeRegistry& types);
void RegisterProgressBars(platform::TypeRegistry& types);
void RegisterChat(platform::TypeRegistry& types);
void RegisterShapes(platform::TypeRegistry& types);
void RegisterModels(platform::TypeRegistry& types);
void RegisterCharacterModels(platform::TypeRegistry& types);
}  // namespace ui
