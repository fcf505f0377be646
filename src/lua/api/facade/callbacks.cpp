#include "lua/api/facade/lua_facade.h"
#include "platform/script/binding.h"

namespace lua_api {
using namespace platform;

void AddCallbacks(FacadeRows& rows) {
  rows.Method("CallLuaFunction", [](const LuaFunctionRef& luafunc) { CallLuaFunction(luafunc); })
      .Method("CallLuaFunction",
              [](const LuaFunctionRef& luafunc, const Value& obj) { CallLuaFunction(luafunc, obj); });
}
}  // namespace lua_api
