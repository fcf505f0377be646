/*
 * Runs Lua expressions in a fresh state and compares their results, written as text, with the
 * expected ones. ExpectErrors and ExpectValues both lead to Evaluate, which wraps the expressions
 * in the Lua function show from the helpers. Each test owns its state, from the constructor to the
 * destructor.
 */
#include "platform/script/bare_state_test.h"

#include <fmt/core.h>

#include "platform/script/lua_stack.h"

namespace test {
namespace {
// The parentheses in bytes drop the second result of gsub, its count. In show, select("#", ...)
// counts nil values too, and a table {1, {2}} becomes "{1 {2}}".
constexpr const char* Helpers = R"(
  function bytes(text)
    return (text:gsub("(%x%x) ?", function(digits) return string.char(tonumber(digits, 16)) end))
  end
  function hex(text)
    return text:gsub(".", function(byte) return ("%02X "):format(byte:byte()) end):sub(1, -2)
  end
  function show(...)
    local texts = {...}
    for i = 1, select("#", ...) do
      local value = texts[i]
      texts[i] = type(value) == "table" and "{" .. show(unpack(value)) .. "}" or tostring(value)
    end
    return table.concat(texts, " ")
  end)";
}  // namespace

BareStateTest::BareStateTest() {
  luaL_openlibs(lua);
  EXPECT_FALSE(luaL_dostring(lua, Helpers));
}

BareStateTest::~BareStateTest() { lua_close(lua); }

void BareStateTest::OpenModule(const char* name, lua_CFunction open) {
  lua_pushcfunction(lua, open);
  lua_call(lua, 0, 1);
  lua_setglobal(lua, name);
}

void BareStateTest::SetGlobal(const char* name, std::string_view text) {
  platform::lua_stack::PushText(lua, text);
  lua_setglobal(lua, name);
}

std::string BareStateTest::Evaluate(std::string_view expressions) {
  const std::string script = fmt::format("return show({})", expressions);
  // Whether loading fails, running fails or all goes well, one value is left on the stack, the
  // message or the result, so one read and one pop serve all three. The "=" makes Lua use the name
  // "case" as it stands.
  if (luaL_loadbuffer(lua, script.data(), script.size(), "=case") == LUA_OK) lua_pcall(lua, 0, 1, 0);
  std::string result(platform::lua_stack::ReadText(lua, -1).value());
  lua_pop(lua, 1);
  return result;
}

void BareStateTest::ExpectValues(std::initializer_list<Case> cases) {
  for (const auto& [expressions, values] : cases) EXPECT_EQ(Evaluate(expressions), values) << expressions;
}

void BareStateTest::ExpectErrors(std::initializer_list<Case> cases) {
  // The script is a single line, so error('x') must give "case:1: x". The formatted text lives
  // until the call ends, long enough for the string_view in the case.
  for (const auto& [expressions, error] : cases)
    ExpectValues({{expressions, fmt::format("case:1: {}", error)}});
}
}  // namespace test
