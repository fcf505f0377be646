#pragma once

namespace platform {
class TypeRegistry;
}

namespace loader {
// For scripts, the values and the steps that fill them are one class, "SystemConfig".
void AddSystemConfig(platform::TypeRegistry& types);
}  // namespace loader
