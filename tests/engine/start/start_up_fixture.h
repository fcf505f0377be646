#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/start/loader_driver.h"
#include "platform/scene/scene.h"
#include "support/boot_test.h"

namespace test {
// Whole boots, up to an engine driver and a client of the test's own.
class StartUpTest : public BootTest {
 protected:
  // Registers the two, and boots.
  void BootWithGame();
  static bool IsGameRunning() { return bool(platform::Scenes::Find("game")); }

  // As on a new device.
  void RestartEmpty(Platform platform);
  // `TakeLog`, but for the lines "not built yet".
  std::vector<std::string> TakeProblems();
};
}  // namespace test
