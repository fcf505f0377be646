#pragma once

namespace platform {
class TypeRegistry;

// After the types of the scene.
void RegisterRenderTypes(TypeRegistry& types);
}  // namespace platform
