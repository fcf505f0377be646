#pragma once

#include <string>
#include <string_view>

#include "platform/script/lua_state.h"

namespace test {
struct ScriptCase {
  std::string_view script;
  std::string_view expected;
};

// What the script "case" returns, as texts with blanks between them; or its error.
inline std::string RunCase(platform::LuaState& lua, std::string_view script) {
  try {
    return lua.RunChunk<std::string>(
        fmt::format("local function show(...) local all = {{...}} "
                    "for i = 1, select('#', ...) do all[i] = tostring(all[i]) end "
                    "return table.concat(all, ' ') end "
                    "return show((function() {} end)())",
                    script),
        "case");
  } catch (const platform::LuaError& error) {
    return error.what();
  }
}
}  // namespace test
