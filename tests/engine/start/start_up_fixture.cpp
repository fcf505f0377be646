#include "start_up_fixture.h"

#include "platform/script/binding.h"

namespace test {
namespace {
using namespace platform;

struct Engine : Component {
  void OnFirstFrame() override { LoaderDriver::Instance()->LoadClient(); }
};

struct Game : Object {
  Game() { SceneObject::Create("game"); }
};
}  // namespace

void StartUpTest::BootWithGame() {
  TypeRegistry::Instance().Replace<Engine, Component>("EngineDriver");
  TypeRegistry::Instance().Replace<Game, Object>("Main");
  Boot();
}

void StartUpTest::RestartEmpty(Platform platform) {
  client.options.platform = static_cast<int32_t>(platform);
  Restart([&] {
    std::filesystem::remove_all(DataFolder());
    std::filesystem::create_directory(DataFolder());
  });
  TakeInfo();
}

std::vector<std::string> StartUpTest::TakeProblems() {
  std::vector<std::string> lines = TakeLog();
  std::erase_if(lines, [](const std::string& line) { return line.starts_with("not built yet"); });
  return lines;
}
}  // namespace test
