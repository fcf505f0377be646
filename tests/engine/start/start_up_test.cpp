#include "engine/start/start_up_test.h"

#include <fstream>

#include "foundation/text/text_utils.h"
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
  BootWithEngine();
}

void StartUpTest::BootWithEngine() {
  TypeRegistry::Instance().Replace<Game, Object>("Main");
  Boot();
}

void StartUpTest::SetMode(bool releaseMode, bool checksVersion) const {
  std::ofstream(ContentPath("resources/system_config.text")) << foundation::ReplaceAll(
      sampleConfig, R"(releaseMode="1" isLocalUpdateVersion="1")",
      fmt::format(R"(releaseMode="{:d}" isLocalUpdateVersion="{:d}")", releaseMode, checksVersion));
}

void StartUpTest::SetCfg(std::string_view entries) const {
  std::ofstream(ContentPath("server/cfg/common.xml")) << sampleCfg;
  AddToCfg(entries);
}

void StartUpTest::SetLocalCfg(std::string_view entries) const {
  const std::filesystem::path folder = DataFolder() / "RuntimeResource/Config";
  std::filesystem::create_directories(folder);
  std::ofstream(folder / "cfg.xml") << fmt::format("<cfg><Language>cn</Language>{}</cfg>", entries);
}

void StartUpTest::RestartEmpty(Platform platform) {
  client.options.platform = static_cast<int32_t>(platform);
  Restart([&] {
    std::filesystem::remove_all(DataFolder());
    std::filesystem::create_directory(DataFolder());
  });
  TakeInfo();
}
}  // namespace test
