#pragma once

#include <initializer_list>

#include "support/run_case.h"
#include "support/script_test.h"

namespace test {
// The scripts run, and have all that they see of the client.
struct ApiTest : ScriptTest {
  ApiTest() { RunMain(""); }

  static std::string Run(std::string_view script) {
    return RunCase(LuaDriver::Instance()->GetState(), script);
  }
  static void Expect(std::initializer_list<ScriptCase> cases) {
    for (const auto& [script, expected] : cases) EXPECT_EQ(Run(script), expected) << script;
  }
};
}  // namespace test
