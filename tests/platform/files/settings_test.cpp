#include "platform/files/settings.h"

#include <climits>
#include <thread>

#include "platform/files/files.h"
#include "support/data_path.h"
#include "support/file_walk.h"

namespace platform {
namespace {
using namespace std::string_literals;
using testing::AnyOf, testing::ElementsAre, testing::HasSubstr;

struct StoredSettings : test::WorldTest {
  const std::string path = test::DataPath("settings.txt");
};
using SettingsThreads = StoredSettings;

TEST_F(StoredSettings, AnyKeyAndValueSurviveARestart) {
  const std::pair<std::string, int> cases[] = {{"volume", 0}, {"", INT_MIN},   {"a=1\nb", INT_MAX}, {"=", -1},
                                               {"%3D", 2},    {" 音量 \r", 3}, {"zero\0\xFF"s, 4}};
  for (const auto& [key, value] : cases) Settings::SetInt(key, value);
  Restart();
  for (const auto& [key, value] : cases) EXPECT_EQ(Settings::GetInt(key, 99), value) << key;
  EXPECT_EQ(Settings::GetInt("zero", 99), 99);
}

TEST_F(StoredSettings, ADamagedFileGivesOneLineAndTheDefaults) {
  for (const char* text : {"", "a=1\nb=2", "a=1\nb\n", "a=1\nb=\n", "a=1\nb=2x\n", "a=1\nb=2147483648\n"}) {
    SCOPED_TRACE(text);
    Files::Write(path, text);
    Restart();
    EXPECT_EQ(Settings::GetInt("a", 7), 7);
    Settings::SetInt("b", 8);
    Restart();
    EXPECT_EQ(Settings::GetInt("b", 0), 8);
    EXPECT_THAT(TakeLog(), ElementsAre(HasSubstr("settings.txt is damaged")));
  }
}

TEST_F(StoredSettings, OnAFullDiskTheOldValuesStay) {
  Settings::SetInt("a", 1);
  test::FileProbe probe;
  probe.Arm(test::FileFault::DiskFull, 2);
  EXPECT_THROW(Settings::SetInt("a", 2), FileError);
  EXPECT_EQ(Settings::GetInt("a", 0), 1);
  Settings::SetInt("b", 3);
  EXPECT_EQ(Files::Read(path), "a=1\nb=3\n");
}

TEST_F(StoredSettings, NoFaultWhileOneIsSavedLosesAnother) {
  const auto prepare = [] {
    Settings::SetInt("a", 1);
    Settings::SetInt("b", 1);
  };
  const auto check = [] {
    EXPECT_THAT(Settings::GetInt("a", 0), AnyOf(1, 2));
    EXPECT_EQ(Settings::GetInt("b", 0), 1);
  };
  test::FileWalk{.prepare = prepare, .act = [] { Settings::SetInt("a", 2); }, .check = check}.Run(*this);
}

TEST_F(StoredSettings, AFileThatCannotBeReadIsKeptAndTriedAgain) {
  std::filesystem::create_symlink(path, path);  // unlike missing permissions, a loop stops root as well
  EXPECT_THROW(Settings::GetInt("a", 0), FileError);
  EXPECT_THROW(Settings::SetInt("b", 2), FileError);
  EXPECT_TRUE(std::filesystem::is_symlink(path));

  Files::Replace(path, "a=1\n");
  Settings::SetInt("b", 2);
  EXPECT_EQ(Files::Read(path), "a=1\nb=2\n");
}

TEST_F(SettingsThreads, NoneLosesWhatAnotherSet) {
  constexpr int LastValue = 10;
  const std::string keys[] = {"a", "b", "c", "d"};
  std::vector<std::jthread> threads;
  for (const std::string& key : keys) {
    threads.emplace_back([&] {
      for (int round = 0; round < LastValue; ++round) Settings::SetInt(key, Settings::GetInt(key, 0) + 1);
    });
  }
  threads.clear();
  Restart();
  for (const std::string& key : keys) EXPECT_EQ(Settings::GetInt(key, 0), LastValue);
}
}  // namespace
}  // namespace platform
