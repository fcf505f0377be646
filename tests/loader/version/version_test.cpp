/*
 * Builds the client that the version tests start from and the leftovers they need. Start makes a
 * new world and SetUpLoader fills it with configuration, screens and a VersionManager; BeginCheck
 * and Check then run the version check and count its continuations. The Leave functions write
 * state as an earlier run would have, using paths that the current configuration and manager
 * supply, so they come after the set-up.
 */
#include "loader/version/version_test.h"

#include <fstream>

#include "foundation/system/system_config.h"
#include "loader/package/vorn_file_system.h"
#include "loader/update/version_manager.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "support/data_path.h"
#include "support/packages.h"
#include "support/zips.h"

namespace test {
using namespace platform;

// Tests compare this with the stored file as a whole, so line breaks and the order of fields must
// match what the loader saves.
std::string Record(std::string_view program, std::string_view resource, std::string_view loader) {
  return fmt::format(
      "<config>\n<ProgramVersion>{}</ProgramVersion>\n<ResourceVersion>{}</ResourceVersion>\n"
      "<GameLoaderVersion>{}</GameLoaderVersion>\n<ProgressBarBgVersion>1</ProgressBarBgVersion>\n</"
      "config>\n",
      program, resource, loader);
}

VersionTest::VersionTest() {
  Start();
  Put(ContentPath("resources/VersionInfo.text"), Record("2", "5"));
  ShipZip();
}

void VersionTest::Start(Platform platform) {
  StartBare(platform);
  SetUpLoader();
}

void VersionTest::SetUpLoader() {
  SystemConfig& config = SystemConfig::Instance();
  config.ReleaseMode = true;
  // The Windows player keeps its package in the program's folder, while the version record stays
  // in the data folder on both paths.
  const bool isWindowsPlayer = Device::Instance().platform == Platform::WindowsPlayer;
  config.RuntimeResourcePath =
      isWindowsPlayer ? Folders::Instance().package + '/' : DataPath("RuntimeResource/");
  // RuntimePath reads the folder that was set just above, so the order matters.
  config.ResourcesPath = RuntimePath("Resources/");
  InstallScreens();
  VersionManager::Install();
}

void VersionTest::BeginCheck(bool isOpen) {
  // The reset comes before the call, because a check may go on while CheckVersion is still
  // running.
  continuations = 0;
  VersionManager::Instance()->CheckVersion(Action<>::Unowned([this] { ++continuations; }), isOpen);
}

bool VersionTest::Check(bool isOpen) {
  BeginCheck(isOpen);
  return RunUntil([this] { return continuations > 0; }, 3);
}

void VersionTest::LeaveRecord(std::string_view record) const {
  Put(DataPath("RuntimeResource/Config/VersionInfo.xml"), record);
}

void VersionTest::LeavePackage() const { Put(PackagePath(), PackageOf(OldEntries)); }

// The new entry has run over the index, so the package can be read only with its backup.
void VersionTest::LeaveCutShortUpdate() const {
  // The index is backed up before the new entry begins. Of the announced 4000 bytes 2000 are
  // written and the entry is not finished, as if the process had ended there.
  LeavePackage();
  VornFileSystem package;
  package.Init(PackagePath());
  package.GetAndBackUpIndexInfo();
  IndexInfo entry = package.BeginSaveFile("half.lua", 4000);
  package.WriteFile(entry, std::string(2000, 'x'));
}

void VersionTest::LeaveLooseFiles() const {
  for (const char* name : {"Resources/GameLoader.dll", "Resources/ui/a.u", "SmallPackage/b.u"}) {
    Put(RuntimePath(name), "loose");
  }
}

void VersionTest::Put(const std::string& path, std::string_view bytes) {
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  std::ofstream(path) << bytes;
}

// The name is appended as it is, so the configured folder has to end in a slash.
std::string VersionTest::RuntimePath(std::string_view name) {
  return SystemConfig::Instance().RuntimeResourcePath + std::string(name);
}

// The path belongs to the current manager's LocalVersion, so ask for it again after a new set-up.
const std::string& VersionTest::PackagePath() {
  return VersionManager::Instance()->LocalVersion->firstPkgOutputPath;
}

std::optional<std::string> VersionTest::StoredRecord() {
  return Files::Read(DataPath("RuntimeResource/Config/VersionInfo.xml"));
}

void VersionTest::ShipZip() const { Put(ZipPath(), ZipOf({{"first_pkg", PackageOf(ShippedEntries)}})); }
}  // namespace test
