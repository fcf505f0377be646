/*
 * Declares the two calls that make effects and looks known by name.
 */
#pragma once

namespace platform {
class TypeRegistry;
}

namespace graphics {
void RegisterEffectTypes(platform::TypeRegistry& types);
void AddEffectLooks();
}  // namespace graphics
