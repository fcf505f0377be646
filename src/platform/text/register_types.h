#pragma once

namespace platform {
class TypeRegistry;

// To be called after the types of the UI.
void RegisterTextTypes(TypeRegistry& types);
}  // namespace platform
