#pragma once

namespace platform {
class TypeRegistry;
}

namespace lua_api {
// The table "ServerProxyFacade" by which scripts connect, log in and leave.
void AddServerProxyFacade(platform::TypeRegistry& types);
}  // namespace lua_api
