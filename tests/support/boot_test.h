#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "loader/hooks.h"
#include "platform/core/device.h"
#include "standin/http/http_server.h"
#include "support/world_test.h"

namespace test {
// A world for start-up, on any platform: it has a copy of the built content, which the test and the Windows
// player may change, and a stand-in that serves the copy's server/ folder. It begins as an Android device in
// which nothing runs yet.
class BootTest : public WorldTest {
 public:
  using Platform = platform::RuntimePlatform;
  static constexpr double BootFrameSeconds = 0.05;

  // The path of a file such as "resources/VersionInfo.text" or "server/cfg/root.xml".
  std::string ContentPath(std::string_view name) const;
  // Replaces words in that file of the content, unseen by the file gate. The words must stand there.
  void EditContent(std::string_view name, std::string_view words, std::string_view newWords) const;
  // Adds "<IsRunInMemory>1</IsRunInMemory>", say, to the cfg file with which every chain of the sample ends.
  void AddToCfg(std::string_view entries) const;

  // Starts a new world on that platform and the same data folder.
  void RestartAs(Platform platform);
  // Opens the first scene. The system config in the data folder names the stand-in.
  void Boot();

  // In place of a boot, for tests of one step: a new world with a `BareDriver` and the loader's hooks, which
  // every `Restart` brings back. The clock of its timers runs.
  void StartBare(Platform platform = Platform::Android);
  // After `StartBare`: `ConfirmBox` and `ProgressBar` on the objects of the boot screens, the latter shown.
  static void InstallScreens();

  // Steps frames of `BootFrameSeconds`, each after all that is under way has answered.
  static void Run(double seconds);
  // False if it is not so within that time.
  [[nodiscard]] static bool RunUntil(const std::function<bool()>& isSo, double seconds = 30);

 protected:
  BootTest();

 private:
  void OnRestarted() override;

  const platform::TemporaryFolder home;
  const std::string contentFolder;
  bool isBare = false;

 protected:
  standin::HttpServer server;
  // As the client does on a new device, from the next restart on. The first boot then takes two seconds
  // longer.
  bool measuresDevice = false;
  // What the hooks of a bare start hear.
  std::vector<loader::UpdateStatus> loggedUpdates;
};
}  // namespace test
