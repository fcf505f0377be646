#pragma once

namespace platform {
class TypeRegistry;
}

namespace graphics {
void RegisterQualityTypes(platform::TypeRegistry& types);
void AddQualityLooks();
}  // namespace graphics
