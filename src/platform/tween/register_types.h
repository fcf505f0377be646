#pragma once

namespace platform {
class TypeRegistry;

// To be called after the types of the scene.
void RegisterTweenTypes(TypeRegistry& types);
}  // namespace platform
