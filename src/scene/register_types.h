#pragma once

namespace platform {
class TypeRegistry;
}

namespace scene {
void RegisterTypes(platform::TypeRegistry& types);
}  // namespace scene
