#pragma once

namespace platform {
class TypeRegistry;

// Those of the layer's own types that scripts, descriptions and other classes' rows name.
void RegisterTypes(TypeRegistry& types);
}  // namespace platform
