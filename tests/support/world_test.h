#pragma once

#include <gmock/gmock.h>

#include <filesystem>
#include <mutex>
#include <string>
#include <vector>

namespace test {
// Gives a test a fresh world with an empty data folder. An error in the engine log that the test does not
// take fails it.
class WorldTest : public testing::Test {
 public:
  // Shuts the world down and starts a new one on the same data folder.
  void Restart();

  const std::filesystem::path& DataFolder() const { return dataFolder; }
  // The warnings, errors and exceptions since the last call.
  std::vector<std::string> TakeLog();

 protected:
  WorldTest();
  ~WorldTest() override;

 private:
  void Start();

  std::filesystem::path dataFolder;
  std::mutex mutex;
  std::vector<std::string> log;
};
}  // namespace test
