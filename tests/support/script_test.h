#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "lua/driver/lua_driver.h"
#include "support/game_test.h"

namespace test {
// A `GameTest` whose scripts the test writes, with a `LuaDriver` that binds what the client's does. What
// the scripts hear is recorded as text:
//   RunMain("Hear('OnRain')");             // makes a global function that records its calls
//   LuaDriver::Instance()->CallFunction("OnRain", 1.5, "mm");
//   EXPECT_THAT(TakeCalls(), ElementsAre("OnRain(1.5, mm)"));
//
// `Record(name, ...)` adds such a line. `Recorder(name, methods...)` gives a table whose methods record their
// calls as "name:method(...)", without the table itself. Other fixtures can run a main script, too.
class ScriptTest : public GameTest {
 public:
  // Writes a script such as "lib/class", which `require` then finds.
  static void WriteScript(std::string_view name, std::string_view text);
  // Adds the driver with this main script, which may fail.
  static void RunMain(std::string_view text);
  // What the scripts heard since the last call.
  static std::vector<std::string> TakeCalls();

 protected:
  ScriptTest();

 private:
  void OnRestarted() override;
};
}  // namespace test
