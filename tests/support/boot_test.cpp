#include "support/boot_test.h"

#include <cmath>
#include <fstream>

#include "engine/start/bare_driver.h"
#include "foundation/text/text_utils.h"
#include "graphics/quality/graphics_quality.h"
#include "loader/screens/confirm_box.h"
#include "loader/screens/default_confirm_box.h"
#include "loader/screens/default_progress_bar.h"
#include "loader/screens/progress_bar.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/scene/built_in.h"
#include "sdk/platform_sdk_mgr.h"
#include "standin/http/cfg_address.h"

namespace test {
using namespace platform;

namespace {
// The editor's paths lead to a folder of this name.
std::string CopyContent(const std::string& home) {
  const std::string copy = home + "/content";
  std::filesystem::copy(Folders::Instance().application, copy, std::filesystem::copy_options::recursive);
  return copy;
}
}  // namespace

BootTest::BootTest() : contentFolder(CopyContent(home.Path())), server(ContentPath("server")) {
  client.options.contentFolder = contentFolder;
  Restart();
}

std::string BootTest::ContentPath(std::string_view name) const {
  return fmt::format("{}/{}", contentFolder, name);
}

void BootTest::EditContent(std::string_view name, std::string_view words, std::string_view newWords) const {
  const std::string text = Files::Read(ContentPath(name)).value();
  EXPECT_THAT(text, testing::HasSubstr(words));
  std::ofstream(ContentPath(name)) << foundation::ReplaceAll(text, words, newWords);
}

void BootTest::AddToCfg(std::string_view entries) const {
  EditContent("server/cfg/common.xml", "</cfg>", fmt::format("{}</cfg>", entries));
}

void BootTest::RestartAs(Platform platform) {
  client.options.platform = static_cast<int32_t>(platform);
  Restart();
}

void BootTest::Boot() {
  standin::SendClientTo(server.Address(), contentFolder, DataFolder());
  BuiltIn::OpenScene("first");
}

void BootTest::StartBare(Platform platform) {
  isBare = true;
  RestartAs(platform);
}

void BootTest::OnRestarted() {
  if (!measuresDevice) GraphicsQuality::SetAutoQualityLevelByFps(60);
  if (!isBare) return;
  engine::BareDriver::Create();
  SceneObject::Create("sdk")->Add<PlatformSdkMgr>();
  loader::LogUpdate.Set(
      Action<loader::UpdateStatus>::Unowned([this](auto status) { loggedUpdates.push_back(status); }));
  Step(0);
}

void BootTest::InstallScreens() {
  DefaultConfirmBox box;
  box.Dispose();
  ConfirmBox::Install(box.prefab);
  const DefaultProgressBar bar;
  ProgressBar::Install(bar.prefab, bar.fxInitX, bar.maskMaxWidth).Show(true);
}

void BootTest::Run(double seconds) {
  std::ignore = RunUntil([] { return false; }, seconds);
}

bool BootTest::RunUntil(const std::function<bool()>& isSo, double seconds) {
  for (long frames = std::lround(seconds / BootFrameSeconds); frames > 0 && !isSo(); --frames) {
    Settle();
    Step(BootFrameSeconds);
  }
  return isSo();
}
}  // namespace test
