#pragma once

namespace platform {
class TypeRegistry;
}

namespace world {
void RegisterTypes(platform::TypeRegistry& types);

// Those with many rows have a source of their own.
void RegisterCreature(platform::TypeRegistry& types);
}  // namespace world
