// The client may be stopped at any moment of an update, or find the disk full. What is half done never
// counts, and the next start finishes the job.

#include <set>

#include "engine/start/start_up_test.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/text/a10001.h"
#include "loader/package/vorn_file_system.h"
#include "loader/screens/backgrounds.h"
#include "loader/version/versions.h"
#include "platform/core/application.h"
#include "platform/data/xml.h"
#include "platform/files/temporary_folder.h"
#include "support/file_walk.h"
#include "support/packages.h"
#include "support/patches.h"
#include "support/screens.h"
#include "support/zips.h"

namespace {
using namespace platform;
using test::Entries, test::Package, test::Record, testing::IsEmpty;
namespace fs = std::filesystem;

// The package is its entries and the record its versions, since their layouts do not count.
const Entries Installed = {{"first_pkg/data/a.lua", "a"},
                           {"first_pkg/data/b.lua", "b"},
                           {"first_pkg/data/entity_defs/entities.xml", "<none/>"},
                           {"Resources/hero.u", "old hero"},
                           {"ProgressBar/LoadingBg.jpg", "old picture"},
                           {"ResourceVersion", "1.3.0.4"},
                           {"ProgressBarBgVersion", "1.0"}};

struct Update {
  std::string offer;  // what the cfg adds for this client
  Entries changes;    // of what is installed
  bool followsOneCutShort = false;
};

Entries Below(std::string_view folder, const Entries& files) {
  Entries found;
  for (const auto& [name, bytes] : files) {
    if (name.starts_with(folder)) found[name.substr(folder.size())] = bytes;
  }
  return found;
}

void Copy(const fs::path& folder, const fs::path& target) {
  fs::remove_all(target);
  fs::copy(folder, target, fs::copy_options::recursive);
}

// From then on only the backup knows the package's entries.
void CutShortAnUpdateOf(const std::string& packagePath) {
  a10001::LoadLocal();  // the table names the backup
  VornFileSystem package;
  package.Init(packagePath);
  package.GetAndBackUpIndexInfo();
  IndexInfo entry = package.BeginSaveFile("half.lua", 4000);
  package.WriteFile(entry, std::string(2000, 'x'));
}

class UpdateStops : public test::StartUpTest, public testing::WithParamInterface<test::FileFault> {
 protected:
  void Walk(const Update& update) {
    Entries after = update.changes;
    after.insert(Installed.begin(), Installed.end());
    std::set<Entries> checked;
    const auto act = [&] {
      Start(update.offer);
      TakeLog();
    };
    const auto check = [&] {
      if (!checked.insert(ReadAll()).second) return;  // many faults leave the same files
      const TemporaryFolder left;
      Copy(DataFolder(), left.Path());
      Start("");
      EXPECT_TRUE(IsGameRunning());
      ExpectNothingHalfDone(Look(), after);

      Restart([&] { Copy(left.Path(), DataFolder()); });
      Start(update.offer);
      EXPECT_NE(IsGameRunning(), HasInstaller());
      EXPECT_EQ(Look(), after);
      EXPECT_THAT(TakeLog(), IsEmpty());
    };
    test::FileWalk{.prepare = [&] { Install(update.followsOneCutShort); },
                   .act = act,
                   .check = check,
                   .faults = {GetParam()}}
        .Run(*this);
  }

  std::string OfferProgram() {
    server.Put("/game.apk", program);
    return fmt::format(
        "<ProgramVersion>1.4.0</ProgramVersion><ApkUrl>{}/game.apk</ApkUrl><ApkMd5>{}</ApkMd5>",
        server.Address(), MD5Utils::CreateMD5(program));
  }

  const std::string program = std::string(5000, 'p');

 private:
  std::string PathOf(std::string_view name) const { return DataFolder() / "RuntimeResource" / name; }

  void Install(bool isCutShort) const {
    FileUtils::SaveBytes(PathOf(Package), test::PackageOf(Below("first_pkg/", Installed)));
    if (isCutShort) CutShortAnUpdateOf(PathOf(Package));
    for (const char* name : {"Resources/hero.u", "ProgressBar/LoadingBg.jpg"})
      FileUtils::SaveBytes(PathOf(name), Installed.at(name));
    FileUtils::SaveBytes(PathOf(Record),
                         "<config><ProgramVersion>1.3.0</ProgramVersion>"
                         "<ResourceVersion>1.3.0.4</ResourceVersion>"
                         "<GameLoaderVersion>1.0.9</GameLoaderVersion>"
                         "<ProgressBarBgVersion>1.0</ProgressBarBgVersion></config>");
  }

  // Until the game runs, a dialog is shown or the client quits, and the loading pictures had their time.
  void Start(std::string_view offer) {
    SetLocalCfg(offer);
    BootWithGame();
    const auto hasEnded = [] {
      return IsGameRunning() || test::Dialog::IsShown() || Application::Asked().quit;
    };
    EXPECT_TRUE(StepUntil(hasEnded, 200)) << "start-up hangs";
    StepUntil([] { return !loader::Backgrounds::ProgressBarDownloading(); }, 6);
    for (const std::string& path : Application::Asked().openedUrls)
      EXPECT_EQ(Files::Read(path), program) << "the installer gets half a program";
  }

  static bool HasInstaller() { return !Application::Asked().openedUrls.empty(); }

  // In frames longer than those of a boot, since an update mostly waits.
  static bool StepUntil(const std::function<bool()>& isSo, int frames) {
    for (; frames > 0 && !isSo(); --frames) {
      Settle();
      Step(0.5);
    }
    return isSo();
  }

  // The runtime folder, but for the logs and what `Start` puts there.
  Entries ReadAll() const {
    Entries files;
    const fs::path folder = PathOf("");
    for (const auto& file : fs::recursive_directory_iterator(folder)) {
      const std::string name = file.path().lexically_relative(folder);
      const bool isGiven = name.starts_with("Config/system_config") || name == "Config/cfg.xml";
      if (file.is_regular_file() && !isGiven && !name.starts_with("log/"))
        files[name] = Files::Read(file.path().string()).value();
    }
    return files;
  }

  // In the form of `Installed`.
  Entries Look() const {
    Entries files = ReadAll();
    files.erase(Package);
    for (const auto& [name, bytes] : test::ReadPackage(PathOf(Package)))
      files[fmt::format("{}/{}", Package, name)] = bytes;

    const loader::Versions record(XmlElement::Parse(files.at(Record)));
    files.erase(Record);
    files["ResourceVersion"] = record.ResourceVersion.ToString();
    files["ProgressBarBgVersion"] = record.ProgressBarBgVersion.ToString();
    return files;
  }

  static void ExpectNothingHalfDone(const Entries& found, const Entries& after) {
    for (const auto& [name, bytes] : after) {
      const auto old = Installed.find(name), now = found.find(name);
      const bool isOld = old == Installed.end() ? now == found.end() : now != found.end() && *now == *old;
      EXPECT_TRUE(isOld || (now != found.end() && now->second == bytes)) << name;
    }
    const auto isNew = [&](const char* folder) { return Below(folder, found) == Below(folder, after); };
    EXPECT_TRUE(isNew("first_pkg/") || Below("first_pkg/", found) == Below("first_pkg/", Installed));
    if (found.at("ResourceVersion") != Installed.at("ResourceVersion")) {
      EXPECT_TRUE(isNew("first_pkg/") && isNew("Resources/"));
    }
    if (found.at("ProgressBarBgVersion") != Installed.at("ProgressBarBgVersion")) {
      EXPECT_TRUE(isNew("ProgressBar/"));
    }
  }
};

INSTANTIATE_TEST_SUITE_P(, UpdateStops,
                         testing::Values(test::FileFault::Stop, test::FileFault::DiskFull,
                                         test::FileFault::DiskStaysFull),
                         testing::PrintToStringParamName());

TEST_P(UpdateStops, OfPatchesAndLoadingPicturesLoseNothing) {
  a10001::LoadLocal();
  const std::string grown(513, 'B');
  test::OfferPatches(server, {{"1.3.0.5/data/a.lua", "A"},
                              {"1.3.0.5/PatchResources/hero.u", "new hero"},
                              {"1.3.0.6/data/b.lua", grown},
                              {"1.3.0.6/data/c.lua", "C"},
                              {"1.3.0.6/PatchResources/villain.u", "villain"}});
  const std::string pictures = test::ZipOf({{"LoadingBg.jpg", "new picture"}}, test::ZipPassword());
  server.Put("/loading/1.1.pkg", pictures);
  const std::string offer = fmt::format(
      "<ResourceVersion>1.3.0.6</ResourceVersion><PackageUrl>{0}/patches/</PackageUrl>"
      "<PackageMd5List>{0}/patches/list.xml</PackageMd5List>"
      "<ProgressBarBgVersion>1.1</ProgressBarBgVersion><ProgressBarBgUrl>{0}/loading/</ProgressBarBgUrl>"
      "<ProgressBarBgMd5>{1}</ProgressBarBgMd5>",
      server.Address(), MD5Utils::CreateMD5(pictures));
  const Entries changes = {{"first_pkg/data/a.lua", "A"},      {"first_pkg/data/b.lua", grown},
                           {"first_pkg/data/c.lua", "C"},      {"Resources/hero.u", "new hero"},
                           {"Resources/villain.u", "villain"}, {"ProgressBar/LoadingBg.jpg", "new picture"},
                           {"ResourceVersion", "1.3.0.6"},     {"ProgressBarBgVersion", "1.1"}};
  Walk({offer, changes, true});
}

TEST_P(UpdateStops, OfAProgramThatIsResumedLoseNothing) {
  Walk({OfferProgram() + "<IsUpdateBigApk>1</IsUpdateBigApk>", {{"game.apk", program}}});
}

TEST_P(UpdateStops, OfAnExportAndAProgramLoseNothing) {
  const std::string manifest = R"({"assetMemoryDict": {"ui/a.u": 1, "ui/b.u": 1}})";
  const Entries shipped = {{"_resources.mk", manifest}, {"ui/a.u", "a"}, {"ui/b.u", "b"}};
  Entries changes = {{"game.apk", program}};
  for (const auto& [name, bytes] : shipped) {
    FileUtils::SaveBytes(ContentPath("StreamingAssets/Resources/" + name), bytes);
    changes["Resources/" + name] = bytes;
  }
  Walk({OfferProgram(), changes});
}
}  // namespace
