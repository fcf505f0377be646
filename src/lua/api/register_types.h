#pragma once

namespace platform {
class TypeRegistry;
}

namespace lua_api {
// What is there for scripts alone.
void RegisterTypes(platform::TypeRegistry& types);
}  // namespace lua_api
