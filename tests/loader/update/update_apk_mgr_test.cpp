#include "loader/update/update_apk_mgr.h"

#include "foundation/crypto/md5_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/default_language.h"
#include "loader/update/version_manager.h"
#include "loader/version/version_test.h"
#include "platform/assets/bundle_writer.h"
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "platform/host/host_recorder.h"
#include "platform/scene/scene_object.h"
#include "support/recording_sdk.h"
#include "support/screens.h"

namespace {
using namespace platform;
using namespace test;
using testing::ElementsAre, testing::ElementsAreArray, testing::IsEmpty;

constexpr const char* Address = "/apps/game.apk";
constexpr const char* UnknownTrouble = "下载出现未知情况，请稍后重试！";

std::string Button(std::string_view key) { return DefaultLanguage::GetString(key); }

// A client whose server offers a newer program. It ships the resource file "ui/a.u".
class UpdateApkMgrTest : public VersionTest {
 protected:
  UpdateApkMgrTest() {
    server.Put(Address, Program);
    Ship("ui/a.u", "a");
    ShipManifest(R"({"assetMemoryDict": {"ui/a.u": 1}})");
    Install();
  }

  SystemConfig& Install(Platform platform = Platform::Android) {
    Start(platform);
    SystemConfig& config = SystemConfig::Instance();
    config.ProgramVersion = "3";
    config.ApkUrl = server.Address() + Address + "?from=/cfg/";
    config.ApkMd5 = MD5Utils::CreateMD5(Program);
    return config;
  }
  // An installed iPhone, which goes no further than the export.
  void InstallAsPhone() {
    Install(Platform::IPhone);
    Files::DeleteTree(RuntimePath("Resources"));
    LeaveRecord(Record("2", "5"));
    LeavePackage();
  }
  void Ship(std::string_view name, std::string_view bytes) const {
    Put(ContentPath("StreamingAssets/Resources/") + std::string(name), bytes);
  }
  void ShipManifest(std::string_view json) const { Ship("_resources.mk", json); }

  // Until the client quits, stands before a dialog, or has stood for a while.
  void Update() {
    BeginCheck();
    GoOn();
  }
  static void GoOn() {
    std::ignore = RunUntil([] { return Application::Asked().quit || Dialog::IsShown(); }, 20);
  }

  // What player, host and disk have seen of the update.
  static std::vector<std::string> TakeOutcome() {
    std::vector<std::string> outcome;
    if (Files::Exists(RuntimePath("Resources/ui/a.u"))) outcome.emplace_back("exported");
    for (const HostCall& call : HostRecorder::Instance().TakeCalls()) outcome.push_back(call.ToString());
    if (Dialog::IsShown()) outcome.push_back(Dialog::Message());
    for (const std::string& url : Application::Asked().openedUrls) outcome.push_back("opened " + url);
    if (Application::Asked().quit) outcome.emplace_back("quit");
    return outcome;
  }
  static Entries ExportedFiles() {
    Entries files;
    const std::filesystem::path folder = RuntimePath("Resources");
    if (!Files::Exists(folder.string())) return files;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      if (file.is_regular_file())
        files[file.path().lexically_relative(folder)] = Files::Read(file.path().string()).value();
    }
    return files;
  }
  std::string Installed() const { return "opened " + RuntimePath("game.apk"); }

  const std::string Program = std::string(5000, 'p');
};

TEST_F(UpdateApkMgrTest, TheCfgChoosesTheRoad) {
  using enum RuntimePlatform;
  const std::string question = DefaultLanguage::GetString("update_open_url");
  const std::string listening = "activity.setUpdateCallBack(\"Driver\")", asking = "activity.updateVersion()";
  struct Case {
    Platform platform;
    bool isOpenUrl, isUsePlatformUpdate, isUpdateBigApk;
    std::vector<std::string> outcome;
  };
  const Case cases[] = {
      {Android, true, true, false, {question}},
      {Android, false, true, true, {listening, asking}},
      {Android, false, true, false, {"exported", listening, asking}},
      {IPhone, false, true, false, {"exported"}},
      {Android, false, false, true, {Installed(), "quit"}},
      {Android, false, false, false, {"exported", Installed(), "quit"}},
      {IPhone, false, false, true, {}},
      {IPhone, false, false, false, {"exported"}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(testing::PrintToString(c.outcome));
    SystemConfig& config = Install(c.platform);
    config.IsOpenUrl = c.isOpenUrl;
    config.IsUsePlatformUpdate = c.isUsePlatformUpdate;
    config.IsUpdateBigApk = c.isUpdateBigApk;
    Files::DeleteTree(RuntimePath("Resources"));
    Update();
    EXPECT_THAT(TakeOutcome(), ElementsAreArray(c.outcome));
  }
}

TEST_F(UpdateApkMgrTest, TheDownloadPageOpensIfThePlayerWantsIt) {
  for (const bool isWanted : {true, false}) {
    Install().IsOpenUrl = true;
    SystemConfig::Instance().ApkUrl = "";  // the phone's own updater needs none
    const auto sdk = SceneObject::Create("updater")->Add<RecordingSdk>();
    sdk->answers["IsUsLeBian"] = isWanted;
    Update();
    Dialog::Press(Button(isWanted ? "update_now" : "exit"));
    GoOn();
    EXPECT_TRUE(Application::Asked().quit);
    EXPECT_EQ(Application::Asked().openedUrls.size(), isWanted);
    EXPECT_THAT(sdk->calls, testing::Contains(R"(QueryUpdate(""))").Times(isWanted));
  }
}

TEST_F(UpdateApkMgrTest, OnlyWhatIsMissingIsExported) {
  for (const char* name : {"kept.u", "plain.u", "external.u", "Big/B.u", "small/c.u"}) Ship(name, "shipped");
  Ship("Small/C.u", "older");
  Ship("GameLoader.dll", BundleWriter().AddText("GameLoader", "classes").Write());
  ShipManifest(R"({"assetMemoryDict": {"kept.u": 0, "plain.u": 0, "ui/a.u": 127, "external.u": 128,
                   "Big/B.u": 1, "Small/C.u": 1, "GameLoader.dll": 1, "lost.u": 1, "Lost/L.u": 1,
                   "../Config/VersionInfo.xml": 1, "/out.u": 1}})");
  InstallAsPhone();
  Put(RuntimePath("Resources/kept.u"), "older");
  Put(RuntimePath("Resources/_resources.mk"), "older");
  Update();

  EXPECT_THAT(TakeLog(), Lines("holds a \"..\" step", "\"/out.u\" is absolute", "lacks 2 of 7 files"));
  EXPECT_EQ(LoadingScreen::Tip(), "Copying files (7/7)");
  const Entries exported = {
      {"kept.u", "older"},    {"_resources.mk", "older"}, {"plain.u", "shipped"},       {"ui/a.u", "a"},
      {"Big/B.u", "shipped"}, {"small/c.u", "shipped"},   {"GameLoader.dll", "classes"}};
  EXPECT_EQ(ExportedFiles(), exported);
}

// Files may be large, so no two are held at once. Missing ones would take two frames each.
TEST_F(UpdateApkMgrTest, OnlyMissingFilesAreExportedTogether) {
  std::string rows;
  for (int file = 0; file < 40; ++file) {
    const bool isThere = file < 20;
    const std::string name = fmt::format("{}{}.u", isThere ? "there" : "Lost", file);
    if (isThere) Ship(name, "shipped");
    rows += fmt::format(R"({}"{}": 1)", file == 0 ? "" : ", ", name);
  }
  ShipManifest(fmt::format(R"({{"assetMemoryDict": {{{}}}}})", rows));
  InstallAsPhone();
  BeginCheck();
  int frames = 0;
  size_t exported = 0, mostInAFrame = 0;
  const auto isOver = [&] {
    ++frames;
    const size_t before = std::exchange(exported, Files::List(RuntimePath("Resources")).size());
    mostInAFrame = std::max(mostInAFrame, exported - before);
    return LoadingScreen::Tip() == "Copying files (40/40)";
  };
  EXPECT_TRUE(RunUntil(isOver));
  EXPECT_EQ(mostInAFrame, 1);
  EXPECT_LT(frames, 40);
  Run(1);
  EXPECT_THAT(TakeLog(), Lines("lacks 20 of 40 files"));
}

TEST_F(UpdateApkMgrTest, WithoutAGoodManifestNothingIsExported) {
  struct Case {
    const char* manifest;
    bool isSaved;
    testing::Matcher<std::vector<std::string>> log;
  };
  const Case cases[] = {
      {"", false, IsEmpty()},
      {"{}", true, IsEmpty()},
      {R"({"assetMemoryDict": null})", true, IsEmpty()},
      {"<html/>", false, Lines("_resources.mk is damaged")},
      {R"({"assetMemoryDict": {"ui/a.u": "1"}})", false, Lines("_resources.mk is damaged")},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.manifest);
    ShipManifest(c.manifest);
    InstallAsPhone();
    Update();
    EXPECT_THAT(TakeLog(), c.log);
    Entries exported;
    if (c.isSaved) exported["_resources.mk"] = c.manifest;
    EXPECT_EQ(ExportedFiles(), exported);
  }
}

TEST_F(UpdateApkMgrTest, AFileThatCannotBeWrittenIsThePlayersToDecide) {
  InstallAsPhone();
  Put(RuntimePath("Resources/ui"), "in the way of the folder");
  Update();
  EXPECT_EQ(Dialog::Message(), UnknownTrouble);
  EXPECT_THAT(TakeLog(), Lines("Resources/ui: File exists"));

  Files::Delete(RuntimePath("Resources/ui"));
  Dialog::Press(Button("try"));
  GoOn();
  EXPECT_THAT(TakeOutcome(), ElementsAre("exported"));
}

TEST_F(UpdateApkMgrTest, AnAddressWithoutAFileNameIsRefused) {
  for (const char* name : {"", "..", "..\\game.apk", "?a/game.apk"}) {
    SCOPED_TRACE(name);
    Install().ApkUrl = fmt::format("{}/apps/{}", server.Address(), name);
    Update();
    EXPECT_EQ(Dialog::Message(), UnknownTrouble);
    EXPECT_THAT(TakeLog(), Lines(SystemConfig::Instance().ApkUrl));
  }
  Install().ApkUrl = "";
  Update();
  EXPECT_THAT(TakeLog(), Lines("the cfg has no \"ApkUrl\""));
  SystemConfig::Instance().ApkUrl = server.Address() + Address;
  Dialog::Press(Button("try"));
  GoOn();
  EXPECT_THAT(TakeOutcome(), ElementsAre("exported", Installed(), "quit"));
}

// The web request leaves nothing behind to go on from.
TEST_F(UpdateApkMgrTest, ADownloadThatBreaksOffIsResumed) {
  for (const bool isBig : {true, false}) {
    SCOPED_TRACE(isBig);
    Install().IsUpdateBigApk = isBig;
    SystemConfig::Instance().IsDownloadFromSource = true;
    server.SetFault(Address, {.cutAfter = 1000});
    Update();
    EXPECT_EQ(Dialog::Message(), "下载超时，请稍后重试！");
    EXPECT_THAT(TakeLog(), Lines("[Fail]"));

    server.ClearFault(Address);
    server.TakeRequests();
    Dialog::Press(Button("try"));
    GoOn();
    EXPECT_THAT(TakeOutcome(), testing::IsSupersetOf({Installed(), std::string("quit")}));
    const std::vector<standin::RecordedRequest> requests = server.TakeRequests();
    ASSERT_EQ(requests.size(), 2);  // the first asks for the size
    EXPECT_EQ(requests[1].headers.contains("Range"), isBig);
    EXPECT_THAT(requests[1].query, testing::HasSubstr("&sign="));
    Files::Delete(RuntimePath("game.apk"));
  }
}

// At every frame of the update.
TEST_F(UpdateApkMgrTest, TheRepairEndsAnUpdateForGood) {
  bool hasQuit = false;
  for (int frames = 0; !hasQuit; ++frames) {
    SCOPED_TRACE(frames);
    Install().IsUpdateBigApk = frames % 2 == 0;
    BeginCheck();
    Run(frames * BootFrameSeconds);
    hasQuit = Application::Asked().quit;
    VersionManager::Instance()->ClearClientAllFile();
    Run(1);
    EXPECT_EQ(Application::Asked().quit, hasQuit);
    EXPECT_FALSE(Files::Exists(RuntimePath("Resources")));
  }
}

TEST_F(UpdateApkMgrTest, OnlyAPackageWithTheRightDigestIsInstalled) {
  Install().ApkMd5 = "0123456789abcdef0123456789abcdef";
  Update();
  EXPECT_THAT(TakeOutcome(), ElementsAre("exported", UnknownTrouble));
  EXPECT_THAT(TakeLog(), testing::AllOf(testing::SizeIs(5), testing::Each(testing::HasSubstr("验证失败"))));
  EXPECT_FALSE(Files::Exists(RuntimePath("game.apk")));

  std::string digest = MD5Utils::CreateMD5(Program);
  std::ranges::transform(digest, digest.begin(), toupper);
  SystemConfig::Instance().ApkMd5 = fmt::format(" {}\n", digest);
  Dialog::Press(Button("try"));
  GoOn();
  EXPECT_THAT(TakeOutcome(), ElementsAre("exported", Installed(), "quit"));
}
}  // namespace
