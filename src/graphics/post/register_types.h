/*
 * Declares the registration calls for post effects, with `TypeRegistry` only forward declared.
 */
#pragma once

namespace platform {
class TypeRegistry;
}

namespace graphics {
void RegisterPostTypes(platform::TypeRegistry& types);
void AddPostLooks();
}  // namespace graphics
