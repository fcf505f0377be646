#include "loader/configuration/update_mgr.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "foundation/crypto/md5_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/xml_parser.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/log/driver_logger.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/default_language.h"
#include "foundation/text/version_code_info.h"
#include "foundation/time/game_time_util.h"
#include "foundation/upload/log_uploader.h"
#include "loader/configuration/cfg_chain.h"
#include "loader/screens/default_confirm_box.h"
#include "loader/screens/default_progress_bar.h"
#include "platform/core/waits.h"
#include "platform/files/folders.h"

using namespace platform;
using foundation::CfgTable;
using loader::CfgChain;

namespace {
constexpr double RetrySeconds = 5;
constexpr std::chrono::days SnapshotLife(10);
// The tag in the version record, and the key in the cfg.
constexpr std::string_view LoaderVersion = "GameLoaderVersion";

// The bar after each step.
constexpr float SystemConfigRead = 0.02f;
constexpr float CfgLoaded = 0.06f;
constexpr float RecordRead = 0.07f;
constexpr float LoaderWritten = 0.09f;

struct BootNames : foundation::Names<BootNames> {
  const std::string LoaderFile = Text(583);
  const std::string VERSION_URL_KEY = Text(601);
  const std::string CFG_PARENT_KEY = Text(602);
  const std::string RESOURCES = Text(603);
  const std::string RUNTIME_RESOURCE = Text(604);
  const std::string RUNTIME_RESOURCE_CONFIG = Text(605);
};

std::string ConfigPath(std::string_view name) {
  const BootNames& names = BootNames::Instance();
  return fmt::format("{}{}{}/{}.xml", Folders::Instance().data, names.RUNTIME_RESOURCE,
                     names.RUNTIME_RESOURCE_CONFIG, name);
}

std::string VersionRecordPath() { return ConfigPath("VersionInfo"); }

std::string LoaderPath() {
  const BootNames& names = BootNames::Instance();
  const Folders& folders = Folders::Instance();
  const bool isWindowsPlayer = EnginePropUtils::Instance().Platform == RuntimePlatform::WindowsPlayer;
  return fmt::format("{}{}/{}", isWindowsPlayer ? folders.package : folders.data + names.RUNTIME_RESOURCE,
                     names.RESOURCES, names.LoaderFile);
}

std::string SystemConfigName() {
  const RuntimePlatform platform = EnginePropUtils::Instance().Platform;
  if (platform == RuntimePlatform::Android) return "system_config_android";
  return platform == RuntimePlatform::IPhone ? "system_config_ios" : "system_config";
}

std::string LoadSystemConfigText(std::string_view name) {
  const std::string path = ConfigPath(name);
  if (std::optional<std::string> stored = FileUtils::LoadFile(path)) {
    DriverLogger::Info("外部目录加载：{0}", path);
    return *std::move(stored);
  }
  DriverLogger::Info("SD卡目录加载{0}.xml", name);
  return a10001::LoadStringFromResource(name);
}

const std::string& AttributeOf(const XmlElement& root, std::string_view section, std::string_view attribute) {
  const XmlElement* child = root.FindChild(section);
  const std::string* value = child ? child->attributes.Find(attribute) : nullptr;
  if (!value) throw Error("there is no <{}> with \"{}\"", section, attribute);
  return *value;
}

// Both stamps are of local times, so their zones cancel out.
std::chrono::days WholeDaysSince(std::string_view date) {
  const std::chrono::seconds age(GameTimeUtil::UtcTime2ServerTimeStamp(WallClock::LocalNow()) -
                                 GameTimeUtil::DateTime2ServerTimeStamp(date));
  return std::chrono::duration_cast<std::chrono::days>(age);
}

// The stored cfg. None if there is no such file; a file that cannot be read has no entries.
std::optional<CfgTable> LoadLocalCfg() {
  const std::string path = ConfigPath("cfg");
  try {
    const std::optional<std::string> text = FileUtils::LoadFile(path);
    if (!text) return std::nullopt;
    DriverLogger::Info("load local cfg: {0}", path);
    return CfgChain::LoadCfgInfoList(*text, path);
  } catch (const Error& error) {
    DriverLogger::Error("the local cfg is not read: {0}", error.what());
    return CfgTable();
  }
}

// No entry has the empty key, so a redirect without a key is never found.
std::vector<CfgChain::Redirect> Redirects() {
  using enum CfgChain::Redirect::Gathered;
  const BootNames& names = BootNames::Instance();
  return {
      {Device::Instance().applicationId, IsDropped, "Use bundle url: "},
      {CfgChain::FindVersionKey(names.VERSION_URL_KEY).value_or(""), IsDropped, "Use program version url: "},
      {names.CFG_PARENT_KEY, Stays},
  };
}

void ConfigureLogUploader() {
  LogUploader& uploader = LogUploader::GetInstance();
  if (std::string url = UpdateMgr::GetCfgInfoUrl("UploadLogUrl"); !url.empty())
    uploader.UploadLogUrl = std::move(url);
  uploader.NeedUploadLog = SystemConfig::IsOnInCfg("NeedUploadLog");
}

// A record without a version of the loader is older than any.
bool IsLoaderOutdated(const XmlElement& record) {
  const std::string serverVersion = UpdateMgr::GetCfgInfoUrl(LoaderVersion);
  const XmlElement* local = record.FindChild(LoaderVersion);
  if (!local || local->text.empty()) return !serverVersion.empty();
  return VersionCodeInfo(serverVersion).Compare(VersionCodeInfo(local->text)) > 0;
}
}  // namespace

UpdateMgr::UpdateMgr(DefaultConfirmBox& confirmBox, DefaultProgressBar& progressBar)
    : confirmBox(confirmBox), progressBar(progressBar) {
  const Ref<SceneObject> host = SceneObject::Create("Drive");
  host->Persist();
  taskBehaviour = host->Add<TaskBehaviour>();
  DriverLogger::Info("bundleIdentifier: {0}", Device::Instance().applicationId);
}

void UpdateMgr::Update(Action<> continuation) {
  callback = std::move(continuation);
  progressBar->UpdateTip(DefaultLanguage::GetString("doing_game"));
  LoadSystemConfig();
}

void UpdateMgr::Dispose() {
  callback = nullptr;
  confirmBox = nullptr;
  progressBar = nullptr;
  cfgUrl.clear();
  cfgState = CfgState::NotWanted;
  versionDoc = {};
}

void UpdateMgr::LoadSystemConfig() {
  const std::string name = SystemConfigName();
  bool isSnapshotYoung = false;
  try {
    isSnapshotYoung = ReadSystemConfig(name);
  } catch (const Error& error) {
    DriverLogger::Error("载入文件==:{0} [Fail],reason:{1}", name, foundation::Describe(error));
    return confirmBox->AskToRetry(DefaultLanguage::GetString("error_file"),
                                  Action<>::Of<&UpdateMgr::LoadSystemConfig>(this));
  }
  cfgState = CfgState::Loading;
  isSnapshotYoung ? LoadTimeCfgInfo() : LoadCfgInfo();
}

bool UpdateMgr::ReadSystemConfig(const std::string& name) {
  stopwatch.Restart();
  DriverLogger::Info("[UpdateMgr] 载入文件:{0} [Start]", name);
  const XmlElement root = XmlElement::Parse(LoadSystemConfigText(name));
  cfgUrl = AttributeOf(root, "cfg", "url");
  DriverLogger::Info("文件:{0}载入[OK],cost:{1}ms", name, stopwatch.ElapsedMs());
  progressBar->UpdateProgress(SystemConfigRead);

  constexpr std::string_view Snapshot = "localCfgDate";
  return root.FindChild(Snapshot) && WholeDaysSince(AttributeOf(root, Snapshot, "date")) <= SnapshotLife;
}

void UpdateMgr::LoadTimeCfgInfo() {
  CfgTable table = CfgChain::LoadCfgInfoList(a10001::LoadStringFromResource("cfg"), "the snapshot");
  table.Set("date", "1");  // keeps the game's log from making its file
  LoadCfgInfoCallback(true, std::move(table));
}

void UpdateMgr::LoadCfgInfo() {
  if (const std::optional<CfgTable> local = LoadLocalCfg())
    return LoadCfgInfoCallback(!local->IsEmpty(), *local);
  DriverLogger::Info("cfgUrl: {0}", cfgUrl);
  CfgChain::Walk(cfgUrl, Redirects(), CfgChain::Answer::Of<&UpdateMgr::LoadCfgInfoCallback>(this));
}

// Attempts may overlap: the first that succeeds counts, and those behind it are not heard.
void UpdateMgr::LoadCfgInfoCallback(bool isWhole, CfgTable table) {
  if (cfgState == CfgState::NotWanted) return;
  if (!isWhole) {
    const bool isStart = std::exchange(cfgState, CfgState::Retrying) == CfgState::Retrying;
    DriverLogger::Error("isStart=={0}", isStart);
    if (!isStart) taskBehaviour->Start(RetryCfg(this));
    return;
  }
  cfgState = CfgState::NotWanted;
  CfgInfoNew() = std::move(table);
  SystemConfig::Instance().IsRunInMemory = SystemConfig::IsOnInCfg("IsRunInMemory");
  progressBar->UpdateProgress(CfgLoaded);

  LoadVersionRecord();
  ConfigureLogUploader();
  progressBar->UpdateProgress(RecordRead);
  CheckLanguageTable();
}

// The component that runs this outlives the updater.
Routine<> UpdateMgr::RetryCfg(Ref<UpdateMgr> self) {
  const auto isWanted = [&self] { return self && self->cfgState == CfgState::Retrying; };
  while (isWanted()) {
    DriverLogger::Error("cfgUrl:{0}", self->cfgUrl);
    co_await Seconds(RetrySeconds);
    if (!isWanted()) break;
    DriverLogger::Error("协程执行");
    self->LoadCfgInfo();
  }
}

void UpdateMgr::LoadVersionRecord() {
  const std::string path = VersionRecordPath();
  try {
    if (const std::optional<std::string> stored = FileUtils::LoadFile(path)) {
      DriverLogger::Info("外部目录载入:{0}", path);
      versionDoc = XmlElement::Parse(*stored);
      return;
    }
  } catch (const Error& error) {
    DriverLogger::Error("the version record {0} is passed over: {1}", path, error.what());
    isStoredRecordDamaged = true;
  }
  DriverLogger::Info("SD卡载入:VersionInfo.xml");
  versionDoc =
      XMLParser::LoadXML(a10001::LoadStringFromResource("VersionInfo")).value_or(XmlElement{"config"});
}

void UpdateMgr::CheckLanguageTable() {
  const std::string url = GetCfgInfoUrl("DefaultLanguageUrl");
  const std::string md5 = GetCfgInfoUrl("DefaultLanguageMd5");
  if (url.empty() || md5.empty()) return CheckTextTable();
  DriverLogger::Info("DefaultLanguageUrl: {0} md5: {1}", url, md5);
  DefaultLanguage::CheckUpdate(url, md5, Action<>::Of<&UpdateMgr::CheckTextTable>(this));
}

void UpdateMgr::CheckTextTable() {
  const std::string url = GetCfgInfoUrl("a10001Url");
  const std::string md5 = GetCfgInfoUrl("a10001Md5");
  if (url.empty() || md5.empty()) return AfterLoadCfgInfo();
  a10001::CheckUpdate(url, md5, Action<>::Of<&UpdateMgr::AfterLoadCfgInfo>(this));
}

void UpdateMgr::AfterLoadCfgInfo() {
  if (IsLoaderOutdated(versionDoc)) return DownloadGameLoader();
  DriverLogger::Info("GameLoader没有可更新");
  Finish();
}

void UpdateMgr::DownloadGameLoader() {
  const std::string url = GetCfgInfoUrl("GameLoaderUrl");
  if (url.empty()) {
    DriverLogger::Error("the cfg has no \"GameLoaderUrl\"");
    return AskToDownloadAgain("null_file");
  }
  stopwatch.Restart();
  DriverLogger::Info("下载文件:{0}[Start]", url);
  HttpWrappr::Instance()->LoadWwwData(url, true,
                                      HttpWrappr::DataAction::Of<&UpdateMgr::OnGameLoaderDownloaded>(this),
                                      HttpWrappr::ErrorAction::Of<&UpdateMgr::OnGameLoaderMissing>(this));
}

void UpdateMgr::OnGameLoaderDownloaded(std::string_view url, std::string_view library,
                                       std::string_view bundle) {
  if (library.empty()) return OnGameLoaderMissing(url, {});
  const std::string wantedMd5 = GetCfgInfoUrl("GameLoaderMd5");
  if (const std::string md5 = MD5Utils::CreateMD5(bundle); md5 != wantedMd5) {
    DriverLogger::Error("GameLoader md5 check fail srcmd5:{0},curmd5:{1}", wantedMd5, md5);
    return AskToDownloadAgain("md5Fail_file");
  }
  DriverLogger::Info("下载文件:{0}[OK] cost:{1}ms", url, stopwatch.ElapsedMs());

  try {
    WriteGameLoader(library);  // first, so that the record never names a library that is not there
    WriteVersionRecord();
  } catch (const Error& error) {
    DriverLogger::Error("the new loader is not installed: {0}", error.what());
    return AskToDownloadAgain("error_file");
  }
  progressBar->UpdateProgress(LoaderWritten);
  progressBar->UpdateTip("Download And Update GameLoader OK");
  Finish();
}

void UpdateMgr::OnGameLoaderMissing(std::string_view url, std::string_view /*error*/) {
  DriverLogger::Error("下载文件:{0} 内容为空[Fail]", url);
  AskToDownloadAgain("null_file");
}

void UpdateMgr::WriteGameLoader(std::string_view library) {
  const std::string path = LoaderPath();
  stopwatch.Restart();
  FileUtils::WriterByteFile(path, library);
  DriverLogger::Info("写入文件:{0}，总字节:{1}[OK],cost:{2}ms", path, library.size(), stopwatch.ElapsedMs());
}

// A damaged record stays for the version check to find. The built-in one in its place would claim resources
// that the package on the disk may not hold.
void UpdateMgr::WriteVersionRecord() {
  if (isStoredRecordDamaged) return;
  const std::string version = GetCfgInfoUrl(LoaderVersion);
  std::vector<XmlElement>& versions = versionDoc.children;
  if (!versionDoc.FindChild(LoaderVersion)) versions.push_back({std::string(LoaderVersion)});
  std::ranges::find(versions, LoaderVersion, &XmlElement::tag)->text = version;

  const std::string text = versionDoc.ToString();
  FileUtils::WriterFile(VersionRecordPath(), text);
  DriverLogger::Info("GameLoader 版本:{0}已写入本地文件:{1}", version, text);
}

void UpdateMgr::AskToDownloadAgain(std::string_view messageKey) {
  confirmBox->AskToRetry(DefaultLanguage::GetString(messageKey),
                         Action<>::Of<&UpdateMgr::DownloadGameLoader>(this));
}

// The downloader would take a failure of the continuation for one of its download.
void UpdateMgr::Finish() try { std::exchange(callback, nullptr)(); } catch (const std::exception& error) {
  DriverLogger::Except(error, "the step after UpdateMgr failed");
}
