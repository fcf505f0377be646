#pragma once

namespace platform {
class TypeRegistry;
}

namespace engine {
void RegisterTypes(platform::TypeRegistry& types);
}
