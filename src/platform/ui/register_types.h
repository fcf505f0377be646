#pragma once

namespace platform {
class TypeRegistry;

// After the types of the scene.
void RegisterUiTypes(TypeRegistry& types);
}  // namespace platform
