// The client may be stopped at any moment while packs come or go, or find the disk full. What is half there
// never counts, and the next start brings the rest.

#include "engine/start/start_up_test.h"
#include "foundation/files/file_utils.h"
#include "foundation/text/a10001.h"
#include "loader/update/version_manager.h"
#include "platform/files/files.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "support/assets_test.h"
#include "support/file_walk.h"
#include "support/packages.h"
#include "support/packs.h"

namespace {
using namespace platform;
using test::Package;

// The parameter is the kind of file trouble. Each test describes one activity during which it
// strikes, and Walk supplies what comes before and after.
class PackStops : public test::StartUpTest, public testing::WithParamInterface<test::FileFault> {
 protected:
  // An installed client with both packs, of that resource version.
  void Install(std::string_view version) const {
    const auto save = [&](std::string_view name, std::string_view bytes) {
      FileUtils::SaveBytes((DataFolder() / "RuntimeResource" / name).string(), bytes);
    };
    save(Package, test::PackageOf({{"version", "1.3.0.4"}, {"data/entity_defs/entities.xml", "<none/>"}}));
    save(test::Record, fmt::format("<config><ProgramVersion>1.3.0</ProgramVersion><ResourceVersion>{}"
                                   "</ResourceVersion><GameLoaderVersion>1.0.9</GameLoaderVersion>"
                                   "<ProgressBarBgVersion>1.0</ProgressBarBgVersion></config>",
                                   version));
    // One line per pack, the name, an underscore and 32 digits, such as "a_" and then the zeros.
    // The packs themselves hold "old", so they can be told from the ones on offer.
    std::string record;
    for (const char* name : Names) {
      save(fmt::format("SmallPackage/{}.u", name), "old");
      record += fmt::format("{}_{}\n", name, std::string(32, '0'));
    }
    save("Config/DownloadedInfo.txt", record);
  }

  void Start() {
    SetLocalCfg(
        fmt::format("<IsSmallPackage>1</IsSmallPackage><SmallPackageUrl>{}/packs/cfg.xml</SmallPackageUrl>",
                    server.Address()));
    BootWithGame();
    // Leaves quietly if the game does not come, because the trouble may have ended the start.
    // Callers that need the game have to ask for it afterwards.
    if (!RunUntil([] { return IsGameRunning(); }, 3)) return;
    test::AssetsTest::Start({}, {});
    ResourceMappingManager::GetInstance().Init();
  }

  // Whether all packs come within that time. None may count before its file is there.
  static bool AllCome(double seconds) {
    const auto hasCome = [](const char* name) {
      const bool counts = ResourceMappingManager::GetInstance().InitSuccess() &&
                          ResourceMappingManager::GetResMapping(name) == name;
      // Checked on each look and not just at the end: a pack may be missing, but it must not count
      // while its file is absent. Since all_of stops at the first pack that has not come, "b" is
      // looked at only once "a" is there.
      EXPECT_TRUE(!counts || Files::Exists(ObjectPool::Instance().ASSET_SP_PATH + name + ".u")) << name;
      return counts;
    };
    return RunUntil([&] { return std::ranges::all_of(Names, hasCome); }, seconds);
  }

  // Installs the old state, lets the activity meet the trouble, and then demands that a further
  // start brings both packs within five seconds.
  void Walk(std::string_view version, const std::function<void()>& act) {
    a10001::LoadLocal();
    test::OfferPacks(server, {{Names[0], 1}, {Names[1], 2}});
    const auto check = [this] {
      Start();
      EXPECT_TRUE(AllCome(5));
    };
    test::FileWalk{.prepare = [&] { Install(version); }, .act = act, .check = check, .faults = {GetParam()}}
        .Run(*this);
  }

  static constexpr const char* Names[] = {"a", "b"};
};

// The empty first argument leaves the suite without a prefix, and the tests are named after the
// kind of trouble.
INSTANTIATE_TEST_SUITE_P(, PackStops,
                         testing::Values(test::FileFault::Stop, test::FileFault::DiskFull,
                                         test::FileFault::DiskStaysFull, test::FileFault::Locked),
                         testing::PrintToStringParamName());

TEST_P(PackStops, WhileANewVersionReplacesThemLoseNothing) {
  Walk("1.2.0.0", [this] {
    Start();
    // The result is not used, because the packs may well fail to come here; only the check
    // afterwards demands them.
    AllCome(2);
  });
}

TEST_P(PackStops, WhileTheRepairDeletesThemLoseNothing) {
  Walk("1.3.0.4", [this] {
    Start();
    // The start may have been cut short, and the repair is possible only in a running game.
    if (IsGameRunning()) VersionManager::Instance()->ClearClientAllFile();
  });
}
}  // namespace
