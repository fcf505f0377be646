#pragma once

namespace platform {
class TypeRegistry;
}

namespace graphics {
void RegisterTypes(platform::TypeRegistry& types);
}
