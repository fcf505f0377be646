// The client may be stopped at any moment of an update, or find the disk full. What is half done never
// counts, and the next start finishes the job.

#include <fstream>
#include <set>

#include "engine/start/start_up_test.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/text/a10001.h"
#include "loader/update/update_progress_bar_bg_mgr.h"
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
using test::Entries, testing::AnyOf, testing::IsEmpty;
namespace fs = std::filesystem;

constexpr const char* Package = "first_pkg";
constexpr const char* Record = "Config/VersionInfo.xml";

void Copy(const fs::path& folder, const fs::path& target) {
  fs::remove_all(target);
  fs::copy(folder, target, fs::copy_options::recursive);
}

Entries Below(std::string_view folder, const Entries& files) {
  Entries found;
  for (const auto& file : files) {
    if (file.first.starts_with(folder)) found.insert(file);
  }
  return found;
}

class UpdateStops : public test::StartUpTest {
 protected:
  // `offer` is what the cfg adds for this client.
  void Walk(const std::string& offer) {
    const Entries before = FilesAfter(""), after = FilesAfter(offer);
    EXPECT_NE(before, after);
    std::set<Entries> checked;
    const auto act = [&] {
      Start(offer);
      TakeLog();
    };
    const auto check = [&] {
      if (!checked.insert(ReadAll()).second) return;  // many faults leave the same files
      const TemporaryFolder left;
      Copy(DataFolder(), left.Path());
      Start("");
      EXPECT_TRUE(IsGameRunning());
      ExpectNothingHalfDone(Look(), before, after);

      Restart([&] { Copy(left.Path(), DataFolder()); });
      Start(offer);
      EXPECT_TRUE(IsGameRunning() || Application::Asked().quit);
      EXPECT_EQ(Look(), after);
      EXPECT_THAT(TakeProblems(), IsEmpty());
    };
    test::FileWalk{
        .prepare = [&] { Install(); },
        .act = act,
        .check = check,
        .faults = {test::FileFault::Stop, test::FileFault::DiskFull, test::FileFault::DiskStaysFull}}
        .Run(*this);
  }

  std::string ProgramOffer() {
    server.Put("/game.apk", program);
    return fmt::format(
        "<ProgramVersion>1.4.0</ProgramVersion><ApkUrl>{}/game.apk</ApkUrl><ApkMd5>{}</ApkMd5>",
        server.Address(), MD5Utils::CreateMD5(program));
  }

 private:
  std::string PathOf(std::string_view name) const { return DataFolder() / "RuntimeResource" / name; }

  void Install() const {
    const Entries package = {
        {"data/a.lua", "a"}, {"data/b.lua", "b"}, {"data/entity_defs/entities.xml", "<none/>"}};
    FileUtils::SaveBytes(PathOf(Package), test::PackageOf(package));
    FileUtils::SaveBytes(PathOf("Resources/hero.u"), "old hero");
    FileUtils::SaveBytes(PathOf("ProgressBar/LoadingBg.jpg"), "old picture");
    FileUtils::SaveBytes(PathOf(Record),
                         "<config><ProgramVersion>1.3.0</ProgramVersion>"
                         "<ResourceVersion>1.3.0.4</ResourceVersion>"
                         "<GameLoaderVersion>1.0.9</GameLoaderVersion>"
                         "<ProgressBarBgVersion>1.0</ProgressBarBgVersion></config>");
  }

  // What an undisturbed start leaves.
  Entries FilesAfter(std::string_view offer) {
    RestartEmpty(Platform::Android);
    Install();
    Start(offer);
    EXPECT_THAT(TakeProblems(), IsEmpty());
    return Look();
  }

  // Until the game runs, a dialog is shown or the client quits, and the loading pictures had their time.
  void Start(std::string_view offer) {
    // A local cfg spares each start four requests. The file gate does not see it.
    fs::create_directories(PathOf("Config"));
    std::ofstream(PathOf("Config/cfg.xml")) << fmt::format("<cfg><Language>cn</Language>{}</cfg>", offer);
    BootWithGame();
    const auto hasEnded = [] {
      return IsGameRunning() || test::Dialog::IsShown() || Application::Asked().quit;
    };
    EXPECT_TRUE(StepUntil(hasEnded, 200)) << "start-up hangs";
    StepUntil([] { return !UpdateProgressBarBgMgr::ProgressBarDownloading(); }, 6);
    for (const std::string& path : Application::Asked().openedUrls)
      EXPECT_EQ(Files::Read(path), program) << "the installer gets half a program";
  }

  // In frames longer than those of a boot, since an update mostly waits.
  static bool StepUntil(const std::function<bool()>& isSo, int frames) {
    for (; frames > 0 && !isSo(); --frames) {
      Settle();
      Step(0.5);
    }
    return isSo();
  }

  // The runtime folder, but for its logs.
  Entries ReadAll() const {
    Entries files;
    const fs::path folder = PathOf("");
    for (const auto& file : fs::recursive_directory_iterator(folder)) {
      const std::string name = file.path().lexically_relative(folder);
      if (file.is_regular_file() && !name.starts_with("log/"))
        files[name] = Files::Read(file.path().string()).value();
    }
    return files;
  }

  // Likewise, but the package is its entries, since its layout does not count.
  Entries Look() const {
    Entries files = ReadAll();
    files.erase(Package);
    for (const auto& [name, bytes] : test::ReadPackage(PathOf(Package)))
      files[fmt::format("{}/{}", Package, name)] = bytes;
    return files;
  }

  static void ExpectNothingHalfDone(const Entries& found, const Entries& before, const Entries& after) {
    EXPECT_THAT(Below("first_pkg/", found), AnyOf(Below("first_pkg/", before), Below("first_pkg/", after)));
    for (const char* folder : {"Resources/", "ProgressBar/"}) {
      for (const auto& [name, bytes] : Below(folder, after)) {
        const std::string* old = before.contains(name) ? &before.at(name) : nullptr;
        if (old || found.contains(name)) {
          EXPECT_THAT(found.at(name), AnyOf(bytes, old ? *old : bytes)) << name;
        }
      }
    }

    const loader::Versions old(XmlElement::Parse(before.at(Record)));
    const loader::Versions claimed(XmlElement::Parse(found.at(Record)));
    if (loader::IsGreater(claimed.ResourceVersion, old.ResourceVersion)) {
      EXPECT_EQ(Below("first_pkg/", found), Below("first_pkg/", after));
      EXPECT_EQ(Below("Resources/", found), Below("Resources/", after));
    }
    if (loader::IsGreater(claimed.ProgressBarBgVersion, old.ProgressBarBgVersion)) {
      EXPECT_EQ(Below("ProgressBar/", found), Below("ProgressBar/", after));
    }
  }

  const std::string program = std::string(5000, 'p');
};

TEST_F(UpdateStops, OfPatchesAndLoadingPicturesLoseNothing) {
  a10001::LoadLocal();
  test::OfferPatches(server, {{"1.3.0.5/data/a.lua", "A"},
                              {"1.3.0.5/PatchResources/hero.u", "new hero"},
                              {"1.3.0.6/data/b.lua", std::string(513, 'B')},
                              {"1.3.0.6/data/c.lua", "C"},
                              {"1.3.0.6/PatchResources/villain.u", "villain"}});
  const std::string pictures = test::ZipOf({{"LoadingBg.jpg", "new picture"}}, test::ZipPassword());
  server.Put("/loading/1.1.pkg", pictures);
  Walk(fmt::format(
      "<ResourceVersion>1.3.0.6</ResourceVersion><PackageUrl>{0}/patches/</PackageUrl>"
      "<PackageMd5List>{0}/patches/list.xml</PackageMd5List>"
      "<ProgressBarBgVersion>1.1</ProgressBarBgVersion><ProgressBarBgUrl>{0}/loading/</ProgressBarBgUrl>"
      "<ProgressBarBgMd5>{1}</ProgressBarBgMd5>",
      server.Address(), MD5Utils::CreateMD5(pictures)));
}

TEST_F(UpdateStops, OfAResumedProgramLoseNothing) {
  Walk(ProgramOffer() + "<IsUpdateBigApk>1</IsUpdateBigApk>");
}

TEST_F(UpdateStops, OfAnExportAndAProgramLoseNothing) {
  const std::string shipped = ContentPath("StreamingAssets/Resources/");
  fs::create_directories(shipped + "ui");
  Files::Write(shipped + "_resources.mk", R"({"assetMemoryDict": {"ui/a.u": 1, "ui/b.u": 1}})");
  Files::Write(shipped + "ui/a.u", "a");
  Files::Write(shipped + "ui/b.u", "b");
  Walk(ProgramOffer());
}
}  // namespace
