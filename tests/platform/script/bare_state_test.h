#pragma once

#include <gmock/gmock.h>

#include <initializer_list>
#include <lua.hpp>
#include <string>
#include <string_view>

namespace test {
// A Lua state without bindings. Beside the standard libraries it has `bytes("0A 02")` and its inverse `hex`.
class BareStateTest : public testing::Test {
 protected:
  struct Case {
    std::string_view expressions;
    std::string_view expected;
  };

  BareStateTest();
  ~BareStateTest() override;

  void OpenModule(const char* name, lua_CFunction open);
  void SetGlobal(const char* name, std::string_view text);

  // The values as texts with blanks between them, or the error. The script is called "case".
  std::string Evaluate(std::string_view expressions);
  void ExpectValues(std::initializer_list<Case> cases);
  // Each must have script and line in front.
  void ExpectErrors(std::initializer_list<Case> cases);

  lua_State* const lua = luaL_newstate();
};
}  // namespace test
