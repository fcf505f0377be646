#pragma once

#include <string_view>
#include <vector>

namespace platform {
class LuaState;
}

namespace lua_api {
// Binds all that scripts see of the client: the platform's types, and of the client's own classes those of
// one list. A class of the list that is not there yet raises "not built yet" when a script uses it.
void BindClasses(platform::LuaState& state);

// The classes of that list that are not there yet, in its order.
std::vector<std::string_view> MissingClasses();
}  // namespace lua_api
