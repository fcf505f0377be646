/*
 * Checks that a main script handed to RunMain has run by the time it returns.
 */
#include "lua/driver/lua_driver.h"

#include "support/script_test.h"

namespace {
using namespace platform;
using testing::ElementsAre;

class LuaDriverTest : public test::ScriptTest {};

TEST_F(LuaDriverTest, RunsTheMainScriptWhenAdded) {
  RunMain("Record('main', 1)");
  EXPECT_THAT(TakeCalls(), ElementsAre("main(1)"));
}
}  // namespace
