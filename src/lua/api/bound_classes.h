#pragma once

namespace platform {
class LuaState;
}

namespace lua_api {
// Binds all that scripts see of the client: the platform's types, and of the client's own classes those of
// one list.
void BindClasses(platform::LuaState& state);
}  // namespace lua_api
