#include "lua/api/facade/lua_facade.h"
#include "platform/script/binding.h"

namespace lua_api {
void AddUi(FacadeRows& /*rows*/) {}
}  // namespace lua_api
