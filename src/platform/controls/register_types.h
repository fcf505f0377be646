#pragma once

namespace platform {
class TypeRegistry;

// To be called after the types of the UI and of texts.
void RegisterControlTypes(TypeRegistry& types);
}  // namespace platform
