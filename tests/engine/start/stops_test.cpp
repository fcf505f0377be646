// The client may be stopped at any moment of its start, or find the disk full, and loses nothing.

#include "engine/start/start_up_test.h"
#include "foundation/crypto/md5_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/text/a10001.h"
#include "loader/files/file_access_manager.h"
#include "loader/version/versions.h"
#include "platform/assets/bundle_writer.h"
#include "platform/data/xml.h"
#include "platform/files/files.h"
#include "support/file_walk.h"
#include "support/packages.h"
#include "support/screens.h"
#include "support/zips.h"

namespace {
using namespace platform;
using test::Entries, test::Package, test::Record, testing::AnyOf;

constexpr const char* Loader = "Resources/GameLoader.dll";
constexpr const char* Hero = "Resources/hero.u";
constexpr const char* Manifest = "Resources/_resources.mk";

std::string RecordOf(std::string_view resourceVersion, std::string_view loaderVersion = "1.0.9") {
  return fmt::format(
      "<config>\n<ProgramVersion>1.3.0</ProgramVersion>\n<ResourceVersion>{}</ResourceVersion>\n"
      "<GameLoaderVersion>{}</GameLoaderVersion>\n<ProgressBarBgVersion>1.0</ProgressBarBgVersion>\n</"
      "config>\n",
      resourceVersion, loaderVersion);
}

// What lies in the runtime folder. A package is its entries, so that its layout does not count.
struct Installation {
  std::optional<Entries> package;
  Entries files;  // whole ones, under their final names

  std::optional<std::string> File(const std::string& name) const {
    return files.contains(name) ? std::optional(files.at(name)) : std::nullopt;
  }
  bool operator==(const Installation&) const = default;
};

void PrintTo(const Installation& installation, std::ostream* out) {
  *out << "entries:";
  for (const auto& [name, bytes] : installation.package.value_or(Entries()))
    *out << ' ' << name << '/' << bytes.size();
  *out << "; files: " << testing::PrintToString(installation.files);
}

struct Scenario {
  const char* name;
  Installation before;
  Installation after;
  bool unpacksPatch = false;  // once the game runs
  bool copiesManifest = false;
  std::string offer = {};  // what the cfg adds for this client
};

class Stops : public test::StartUpTest, public testing::WithParamInterface<test::FileFault> {
 protected:
  std::string PathOf(std::string_view name) const { return DataFolder() / "RuntimeResource" / name; }

  void Install(const Installation& installation) {
    if (installation.package) FileUtils::SaveBytes(PathOf(Package), test::PackageOf(*installation.package));
    for (const auto& [name, bytes] : installation.files) FileUtils::SaveBytes(PathOf(name), bytes);
  }

  // Drafts and the backup are no files of the installation; the zip is checked here.
  Installation Look() {
    Installation found;
    if (Files::Exists(PathOf(Package))) found.package = test::ReadPackage(PathOf(Package));
    for (const char* name : {Record, Loader, Hero, Manifest}) {
      if (const auto bytes = Files::Read(PathOf(name))) found.files[name] = *bytes;
    }
    if (found.files.contains(Record))
      std::erase(found.files[Record], ' ');  // its two writers indent differently
    if (const auto zip = Files::Read(PathOf("first_pkg.zip"))) {
      EXPECT_EQ(*zip, shippedZip);
    }
    return found;
  }

  void Start(const Scenario& scenario) {
    SetLocalCfg(scenario.offer);
    scenario.copiesManifest ? BootWithEngine() : BootWithGame();
    if (!RunUntil([] { return IsGameRunning() || test::Dialog::IsShown(); }, 3)) {
      EXPECT_THAT(TakeLog(), testing::Contains(testing::HasSubstr("CheckVersion [Fail]")))
          << "start-up hangs";
    }
    if (IsGameRunning() && scenario.unpacksPatch)
      FileAccessManager::DecompressFile(ContentPath("patch.zip"), {});
  }

  void ExpectNothingHalfDone(const Scenario& scenario) {
    const Installation found = Look();
    const Installation &before = scenario.before, &after = scenario.after;
    const bool isInstalledAnew = before.package != after.package && !scenario.unpacksPatch;
    EXPECT_THAT(found.package,
                AnyOf(before.package, after.package, isInstalledAnew ? std::nullopt : after.package));
    for (const char* name : {Loader, Hero, Manifest})
      EXPECT_THAT(found.File(name), AnyOf(before.File(name), after.File(name))) << name;
    EXPECT_TRUE(found.File(Record) || !before.File(Record));
    if (!found.files.contains(Record)) return;

    const loader::Versions claimed(XmlElement::Parse(found.files.at(Record)));
    if (found.package) {
      EXPECT_FALSE(loader::IsGreater(claimed.ResourceVersion, VersionCodeInfo(found.package->at("version"))));
    }
    if (claimed.GameLoaderVersion.ToString() == "1.0.10") {
      EXPECT_EQ(found.File(Loader), "loader 1.0.10");
    }
  }

  void Walk(const Scenario& scenario) {
    SCOPED_TRACE(scenario.name);
    const auto act = [&] {
      Start(scenario);
      TakeLog();  // that of an undisturbed start is looked at below
    };
    const auto check = [&] {
      a10001::LoadLocal();  // the table names the backup
      ExpectNothingHalfDone(scenario);
      Start(scenario);
      EXPECT_TRUE(IsGameRunning());
      EXPECT_EQ(Look(), scenario.after);
      EXPECT_THAT(TakeLog(), testing::IsEmpty());
      EXPECT_FALSE(Files::Exists(PathOf("first_pkg.zip")) || Files::Exists(PathOf("first_pkg.index")));
    };
    test::FileWalk{
        .prepare = [&] { Install(scenario.before); }, .act = act, .check = check, .faults = {GetParam()}}
        .Run(*this);
  }

  const Entries shipped = {{"version", "1.3.0.4"},
                           {"data/a.lua", "a"},
                           {"data/b.lua", std::string(600, 'b')},
                           {"data/entity_defs/entities.xml", "<none/>"}};
  const std::string shippedZip = test::ZipOf({{Package, test::PackageOf(shipped)}});
};

INSTANTIATE_TEST_SUITE_P(, Stops,
                         testing::Values(test::FileFault::Stop, test::FileFault::DiskFull,
                                         test::FileFault::DiskStaysFull, test::FileFault::Locked),
                         testing::PrintToStringParamName());

TEST_P(Stops, AtEveryFileOperationOfAStartLoseNothing) {
  Files::Write(ContentPath("StreamingAssets/first_pkg.zip"), shippedZip);
  BundleWriter writer;
  writer.AddText("GameLoader", "loader 1.0.10");
  server.Put("/loader", writer.Write());
  const std::string newLoader = fmt::format(
      "<GameLoaderVersion>1.0.10</GameLoaderVersion><GameLoaderUrl>{}/loader</GameLoaderUrl>"
      "<GameLoaderMd5>{}</GameLoaderMd5>",
      server.Address(), MD5Utils::CreateMD5(writer.Write()));

  const Entries older = {{"version", "1.2.0.0"}, {"data/a.lua", "old"}};
  const Entries grown = {{"data/a.lua", std::string(513, 'A')}, {"data/c.lua", "new"}};
  Entries patched = grown, patch = grown;
  patched.insert(shipped.begin(), shipped.end());
  patch["PatchResources/hero.u"] = "new hero";
  Files::Write(ContentPath("patch.zip"), test::ZipOf(patch, test::ZipPassword()));

  const std::string current = RecordOf("1.3.0.4");
  const std::string manifest = Files::Read(ContentPath("StreamingAssets") + '/' + Manifest).value();
  // clang-format off
  const Scenario scenarios[] = {
      {"a first install", {}, {shipped, {{Record, current}}}},
      {"an install over an older one",
       {older, {{Record, RecordOf("1.2.0.0")}, {Loader, "loader 1.0.9"}, {Hero, "old hero"}}},
       {shipped, {{Record, current}, {Loader, "loader 1.0.9"}}}},
      {"a patched package that was lost", {{}, {{Record, RecordOf("1.3.0.9")}}}, {shipped, {{Record, current}}}},
      {"a zip into a filled package",
       {shipped, {{Record, current}, {Hero, "old hero"}}},
       {patched, {{Record, current}, {Hero, "new hero"}}}, true},
      {"the copy of a manifest",
       {shipped, {{Record, current}}},
       {shipped, {{Record, current}, {Manifest, manifest}}}, false, true},
      {"a loader download",
       {shipped, {{Record, current}, {Loader, "loader 1.0.9"}}},
       {shipped, {{Record, RecordOf("1.3.0.4", "1.0.10")}, {Loader, "loader 1.0.10"}}}, false, false, newLoader},
  };
  // clang-format on
  for (const Scenario& scenario : scenarios) Walk(scenario);
}
}  // namespace
