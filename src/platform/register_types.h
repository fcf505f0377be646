#pragma once

namespace platform {
class TypeRegistry;

// Registers the layer's own types that scripts, descriptions and other classes' rows name.
void RegisterTypes(TypeRegistry& types);
}  // namespace platform
