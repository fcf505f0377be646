/*
 * Declares the function that registers the driver's component type for scripts.
 */
#pragma once

namespace platform {
class TypeRegistry;
}

namespace lua_driver {
void RegisterTypes(platform::TypeRegistry& types);
}
