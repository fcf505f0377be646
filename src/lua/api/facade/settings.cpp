#include "lua/api/facade/lua_facade.h"
#include "platform/script/binding.h"

namespace lua_api {
using namespace platform;

// Music, sounds, what the player wants to see, and how fast the client runs.
void AddSettings(FacadeRows& rows) {
  // Scripts may call it, and nothing comes of that.
  rows.Method("PlayVideo", [](int32_t /*id*/, bool /*loop*/) {});
}
}  // namespace lua_api
