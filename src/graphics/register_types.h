#pragma once

namespace platform {
class TypeRegistry;
}

namespace graphics {
void RegisterTypes(platform::TypeRegistry& types);
// How pictures show the shaders of this room's effects.
void AddLooks();
}  // namespace graphics
