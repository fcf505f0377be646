#pragma once

namespace platform {
class TypeRegistry;

// After the types of the scene and of rendering.
void RegisterUiTypes(TypeRegistry& types);
}  // namespace platform
