#pragma once

namespace platform {
class TypeRegistry;
}

namespace resource {
void RegisterTypes(platform::TypeRegistry& types);
void AddLooks();
}  // namespace resource
