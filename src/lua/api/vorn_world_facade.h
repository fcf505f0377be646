#pragma once

namespace platform {
class TypeRegistry;
}

namespace lua_api {
// `VornWorld` as scripts see it, with its live lists.
void AddVornWorld(platform::TypeRegistry& types);
}  // namespace lua_api
