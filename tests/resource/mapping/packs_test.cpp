#include "resource/mapping/packs_test.h"

#include <filesystem>

#include "foundation/system/system_config.h"
#include "support/assets_test.h"
#include "support/data_path.h"

namespace test {
void PacksTest::StartAnew() {
  Restart([&] {
    std::filesystem::remove_all(DataFolder());
    std::filesystem::create_directory(DataFolder());
  });
  Start();
}

std::string PacksTest::TakeFetched() {
  std::string fetched;
  for (const standin::RecordedRequest& request : server.TakeRequests()) {
    std::string name = request.path.substr(std::string_view("/packs/").size());
    name.resize(name.ends_with(".xml") ? name.size() - 4 : name.rfind('_'));
    fetched += (fetched.empty() ? "" : " ") + name;
  }
  return fetched;
}

std::string PacksTest::PathOf(std::string_view pack) {
  return fmt::format("{}{}.u", ObjectPool::Instance().ASSET_SP_PATH, pack);
}

std::string PacksTest::RecordPath() { return DataPath("RuntimeResource/Config/DownloadedInfo.txt"); }

void PacksTest::OnRestarted() {
  HttpTest::OnRestarted();
  SetCfg();
}

void PacksTest::SetCfg() {
  SystemConfig& config = SystemConfig::Instance();
  config.RuntimeResourcePath = DataPath("RuntimeResource/");
  config.CfgNodeData.Set("IsSmallPackage", "1");
  config.CfgNodeData.Set("SmallPackageUrl", Url("/packs/cfg.xml"));
  AssetsTest::Start({}, {});
}
}  // namespace test
