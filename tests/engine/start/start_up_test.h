#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/start/boot/loader_driver.h"
#include "platform/files/files.h"
#include "platform/scene/scene.h"
#include "support/boot_test.h"

namespace test {
inline constexpr std::string_view MainScript = "data/lua/Main.lua";  // in the package
// Below "RuntimeResource".
inline constexpr const char* Package = "first_pkg";
inline constexpr const char* Record = "Config/VersionInfo.xml";  // of the installed versions

// Whole boots, up to a client of the test's own.
class StartUpTest : public BootTest {
 protected:
  // Boots with an engine driver that makes the client at once.
  void BootWithGame();
  void BootWithEngine();
  static bool IsGameRunning() { return bool(platform::Scenes::Find("game")); }

  // For the next boot. The content is as it was but for these.
  void SetMode(bool releaseMode, bool checksVersion) const;
  void SetCfg(std::string_view entries) const;
  // Lies in the data folder and spares each start four requests. The file gate does not see it.
  void SetLocalCfg(std::string_view entries) const;

  // Starts again as on a new device.
  void RestartEmpty(Platform platform);

 private:
  const std::string sampleConfig = platform::Files::Read(ContentPath("resources/system_config.text")).value();
  const std::string sampleCfg = platform::Files::Read(ContentPath("server/cfg/common.xml")).value();
};
}  // namespace test
