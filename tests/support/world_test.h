#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <functional>
#include <mutex>
#include <string>
#include <vector>

#include "engine/start/client.h"
#include "platform/core/object.h"
#include "platform/files/temporary_folder.h"

namespace test {
// Gives a test a fresh world: a started client with an empty data folder, stepped clocks and no scene. The
// test fails if it leaves an object behind, or a problem in the engine log that it did not take.
class WorldTest : public testing::Test {
 public:
  static constexpr double FrameSeconds = 0.1;
  // A client that has run for so many seconds needs clocks that are finer than a `float`.
  static constexpr double Weeks = 24 * 24 * 3600;

  // Shuts the client down and starts it again on the same data folder, with its options as they are then.
  void Restart(const std::function<void()>& whileDown = {});
  std::filesystem::path DataFolder() const { return dataFolder.Path(); }
  std::string LogFolder() const { return DataFolder() / "RuntimeResource/log"; }
  // The warnings, errors and exceptions since the last call, those that the loggers echo included. A
  // writer that is switched off echoes nothing.
  std::vector<std::string> TakeLog();
  // The plain lines since the last call, such as what scripts print.
  std::vector<std::string> TakeInfo();

 protected:
  WorldTest();
  ~WorldTest() override;
  // The world ends here, while the members of a derived fixture are still there for its last hooks.
  void TearDown() override { client.ShutDown(); }

  static void Step(double realSeconds = FrameSeconds, int frames = 1);
  // Waits until pool jobs and open requests have handed in their answers. The next frame delivers them.
  static void Settle();

  engine::Client client{engine::ClientOptions()};

 private:
  void Start();
  virtual void OnRestarted() {}

  const platform::TemporaryFolder dataFolder;
  std::mutex mutex;
  std::vector<std::string> problems;
  std::vector<std::string> infos;
};

// For the lines of the log: `EXPECT_THAT(TakeLog(), Lines("first words", "other words"))`.
template <class... Words> auto Lines(const Words&... words) {
  return testing::ElementsAre(testing::HasSubstr(words)...);
}

// `EXPECT_THAT([&] { Fail(); }, Raises("words"))`
inline auto Raises(const std::string& words) {
  return testing::ThrowsMessage<std::exception>(testing::HasSubstr(words));
}
}  // namespace test
