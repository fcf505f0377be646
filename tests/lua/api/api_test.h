#pragma once

#include "lua/api/bound_classes.h"
#include "platform/script/script_test.h"

namespace test {
// A world with a Lua state that has all that scripts see of the client.
struct ApiTest : ScriptTest {
  ApiTest() { lua_api::BindClasses(*lua); }
};
}  // namespace test
