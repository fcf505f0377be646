#include "support/world_test.h"

#include <cstdlib>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"
#include "platform/files/folders.h"

namespace test {
WorldTest::WorldTest() {
  std::string name = std::filesystem::temp_directory_path() / "vorn-XXXXXX";
  dataFolder = mkdtemp(name.data());
  Start();
}

WorldTest::~WorldTest() {
  platform::DestroySingletons();
  std::filesystem::remove_all(dataFolder);
  EXPECT_THAT(TakeLog(), testing::IsEmpty());
}

void WorldTest::Restart() {
  platform::DestroySingletons();
  Start();
}

void WorldTest::Start() {
  platform::Folders::Instance().data = dataFolder;
  platform::EngineLog::AddListener(platform::EngineLog::Listener::Unowned(
      [this](std::string_view text, const platform::StackTrace&, platform::LogKind kind) {
        const std::lock_guard lock(mutex);
        if (kind != platform::LogKind::Info) log.emplace_back(text);
      }));
}

std::vector<std::string> WorldTest::TakeLog() {
  const std::lock_guard lock(mutex);
  return std::exchange(log, {});
}
}  // namespace test
