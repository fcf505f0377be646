#pragma once

namespace platform {
class LuaState;
}

namespace lua {
// From now on the scripts hear of these events and of lost connections, for as long as their state lives.
void ForwardEvents(platform::LuaState& scripts);
}  // namespace lua
