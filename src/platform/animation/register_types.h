#pragma once

namespace platform {
class TypeRegistry;

void RegisterAnimationTypes(TypeRegistry& types);
}  // namespace platform
