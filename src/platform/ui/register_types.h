#pragma once

namespace platform {
class TypeRegistry;

// To be called after the types of the scene and of rendering.
void RegisterUiTypes(TypeRegistry& types);
}  // namespace platform
