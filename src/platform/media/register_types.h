#pragma once

namespace platform {
class TypeRegistry;

// After the types of the scene.
void RegisterMediaTypes(TypeRegistry& types);
}  // namespace platform
