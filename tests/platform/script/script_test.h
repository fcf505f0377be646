#pragma once

#include <initializer_list>
#include <lua.hpp>
#include <memory>
#include <string>

#include "platform/script/lua_state.h"
#include "support/world_test.h"

namespace test {
// A world with a Lua state. A derived fixture registers its types and then binds.
class ScriptTest : public WorldTest {
 protected:
  struct Case {
    std::string_view script;
    std::string_view expected;
  };

  // What the script returns, as texts with blanks between them; or its error. It is called "case".
  std::string Run(std::string_view script) {
    try {
      return lua->RunChunk<std::string>(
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

  void Expect(std::initializer_list<Case> cases) {
    for (const auto& [script, expected] : cases) {
      EXPECT_EQ(Run(script), expected) << script;
      EXPECT_EQ(lua_gettop(lua->GetStack()), 0) << script;
    }
  }

  std::unique_ptr<platform::LuaState> lua = std::make_unique<platform::LuaState>();
};
}  // namespace test
