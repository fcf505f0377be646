#pragma once

namespace platform {
class TypeRegistry;
}

namespace world {
void RegisterTypes(platform::TypeRegistry& types);

// The parts of `RegisterTypes` that have a source of their own.
void RegisterCreature(platform::TypeRegistry& types);
void RegisterPlayer(platform::TypeRegistry& types);
void RegisterStatics(platform::TypeRegistry& types);
void RegisterBillboards(platform::TypeRegistry& types);
}  // namespace world
