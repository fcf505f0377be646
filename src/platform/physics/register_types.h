#pragma once

namespace platform {
class TypeRegistry;

// After the types of the scene.
void RegisterPhysicsTypes(TypeRegistry& types);
}  // namespace platform
