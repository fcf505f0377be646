#pragma once

namespace platform {
class TypeRegistry;
}

namespace world {
void RegisterTypes(platform::TypeRegistry& types);
}
