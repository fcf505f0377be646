#pragma once

#include <initializer_list>
#include <lua.hpp>
#include <memory>
#include <string>

#include "support/run_case.h"
#include "support/world_test.h"

namespace test {
// A world with a Lua state. A derived fixture registers its types and then binds.
class LuaTest : public WorldTest {
 protected:
  std::string Run(std::string_view script) { return RunCase(*lua, script); }

  void Expect(std::initializer_list<ScriptCase> cases) {
    for (const auto& [script, expected] : cases) {
      EXPECT_EQ(Run(script), expected) << script;
      EXPECT_EQ(lua_gettop(lua->GetStack()), 0) << script;
    }
  }

  std::unique_ptr<platform::LuaState> lua = std::make_unique<platform::LuaState>();
};
}  // namespace test
