#pragma once

namespace platform {
class TypeRegistry;
}

namespace view {
void RegisterTypes(platform::TypeRegistry& types);
void AddLooks();
}  // namespace view
