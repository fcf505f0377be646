#include "engine/start/resource_manifests.h"

#include <fmt/chrono.h>

#include <optional>
#include <set>
#include <span>

#include "engine/start/answer.h"
#include "engine/start/game_loading.h"
#include "foundation/files/file_utils.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/value_parsers.h"
#include "loader/files/file_access_manager.h"
#include "loader/files/io_utils.h"
#include "loader/files/res_loader.h"
#include "loader/package/pkg_file_utils.h"
#include "platform/core/go_on.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"
#include "resource/pool/object_pool.h"
#include "resource/reskin/sockpuppet_loader.h"
#include "world/scene/scene_resource.h"

namespace engine {
namespace {
using namespace foundation;
using namespace platform;

constexpr int32_t DeleteAssetInterval = 60;  // seconds
constexpr double PauseAfterCopy = 0.5;       // seconds

constexpr std::string_view PhoneTitle = "[发布模式]";
constexpr std::string_view DesktopTitle = "[开发模式下--发布模式]";

// Below the runtime folder, and below the read-only one.
struct ManifestPaths : Names<ManifestPaths> {
  const std::string folder = ConstString::Instance().ResourcesPath + '/';
  const std::string MK = folder + Text(110024);
  const std::string EXTERNALS_MK = folder + Text(110025);
  const std::string NICKNAME_MK = folder + Text(110026);
  const std::string SINGLESPRITE_MK = folder + Text(110032);
  const std::string ASSETS_MK = folder + Text(110034);

  // On the server.
  const std::string WebMain = "Bytes$_resources.mk.bytes.u";
  const std::string WebVersions = "Bytes$_versions.mk.bytes.u";

  const std::string ReskinSettings = Text(124);  // a key of the cfg
};

using Content = std::optional<std::string>;

struct Load {
  std::string_view title;
  Stopwatch sinceWorld;
};

struct Manifest {
  std::string_view label;
  const std::string ManifestPaths::*path;
  bool (*isRead)();
  // Gives none after a failure that ends start-up, which it logs.
  Routine<Content> (*read)(Manifest, Load);
  void (*receive)(const std::string& text);

  const std::string& Path() const { return ManifestPaths::Instance().*path; }
  std::string RuntimePath() const { return SystemConfig::Instance().RuntimeResourcePath + Path(); }
};

// When they are read.

bool Always() { return true; }
bool IsReskinned() { return SockpuppetLoader::Instance().Sockpuppet; }
bool HasReskinSettings() {
  return !SystemConfig::GetValueInCfg(ManifestPaths::Instance().ReskinSettings).empty();
}
bool IsOnDisk() { return !SystemConfig::Instance().IsRunInMemory; }

// From where.

using ContentAnswer = std::shared_ptr<Answer<Content>>;

void FetchPlain(const std::string& url, ContentAnswer answer) {
  const auto take = [answer](std::string_view, std::optional<std::string_view> bytes) {
    answer->Give(Content(bytes));
  };
  ResLoader::LoadWwwBytes(url, false, ResLoader::ContentAction::Unowned(take));
}

void FetchZipped(const std::string& url, ContentAnswer answer) {
  const auto take = [answer](std::string_view, std::string_view zip, std::string_view) {
    answer->Give(PkgFileUtils::UnpackMemory(zip));
  };
  const auto fail = [answer](std::string_view, std::string_view) { answer->Give(std::nullopt); };
  HttpWrappr::Instance()->LoadWwwData(url, false, HttpWrappr::DataAction::Unowned(take),
                                      HttpWrappr::ErrorAction::Unowned(fail), true);
}

Routine<Content> Fetch(void (*fetch)(const std::string&, ContentAnswer), std::string url,
                       std::string_view title) {
  LoggerHelper::Info("[{0}][InitObjectPool] 加载:{1}[Start]", title, url);
  const ContentAnswer answer = Answer<Content>::Make();
  fetch(url, answer);
  co_await Done(answer);
  Content text = answer->Take();
  if (text) LoggerHelper::Info("[{0}] 加载:{1} [OK] bytes:{2}", title, url, text->size());
  co_return text;
}

Routine<Content> FetchNeeded(std::string url, std::string_view title) {
  Content text = co_await Fetch(FetchPlain, url, title);
  if (!text) LoggerHelper::Error(WithoutStack("文件加载:{0}[Fail]"), url);
  co_return text;
}

Routine<Content> ReadZipped(Manifest manifest, Load load) {
  co_return co_await Fetch(FetchZipped, IOUtils::GetStreamPath(ResLoader::ZipOf(manifest.Path())),
                           load.title);
}

Routine<> CopyToRuntimeFolder(Manifest manifest, Load load) {
  const std::string path = manifest.RuntimePath();
  const auto answer = Answer<bool>::Make();
  const auto take = [answer](bool isCopied) { answer->Give(isCopied); };
  ResLoader::LoadWwwAndUnzip(IOUtils::GetStreamPath(manifest.Path()), path,
                             ResLoader::DoneAction::Unowned(take));
  co_await Done(answer);
  LoggerHelper::Info("LoadWwwAndUnzip {0}: {1} {2},cost:{3}ms", manifest.label, path,
                     answer->Take() ? "成功" : "失败或找不到文件", load.sinceWorld.ElapsedMs());
  co_await Seconds(PauseAfterCopy);
}

// The copy in the runtime folder, where an update may have put a newer one.
Routine<Content> ReadInstalled(Manifest manifest, Load load) {
  if (!IsOnDisk()) co_return co_await ReadZipped(manifest, load);
  const std::string path = manifest.RuntimePath();
  if (!Files::Exists(path)) co_await CopyToRuntimeFolder(manifest, load);
  const std::string url = Files::Exists(path) ? ConstString::Instance().ASSET_FILE_HEAD + path
                                              : IOUtils::GetStreamPath(manifest.Path());
  co_return co_await FetchNeeded(url, load.title);
}

// A missing one reads as empty.
Routine<Content> ReadShipped(Manifest manifest, Load load) {
  const Content text = co_await Fetch(FetchPlain, IOUtils::GetStreamPath(manifest.Path()), load.title);
  co_return text.value_or("");
}

std::string LocalTimeStamp() {
  using namespace std::chrono;
  const microseconds now = WallClock::LocalNow().time_since_epoch();
  const sys_seconds second(floor<seconds>(now));
  return fmt::format("{:%Y%m%d%H%M%S}{:06}", fmt::gmtime(second), (now - second.time_since_epoch()).count());
}

Routine<Content> ReadFromServer(Manifest manifest, Load load) {
  std::string folder = SystemConfig::Instance().RemoteResourcesUrl;
  if (!folder.ends_with('/')) folder += '/';
  co_return co_await FetchNeeded(fmt::format("{}{}?date={}", folder, manifest.Path(), LocalTimeStamp()),
                                 load.title);
}

// Who gets them.

void TakeNameMap(const std::string& text) {
  GoOn([&] { SockpuppetLoader::Instance().Initialize(text); });
}

void TakeSingleSprites(const std::string& text) {
  GoOn([&] { SockpuppetLoader::Instance().SetSingleSprites(CommonUtils::ParseMap(text)); });
}

std::string GetJsonByObjectPool(std::string_view fileName) {
  if (!FileAccessManager::IsFileExist(fileName)) return "";
  return FileAccessManager::LoadText(fileName).value_or("");
}

void InitializePool(const std::string& text) {
  ObjectPool& pool = ObjectPool::Instance();
  const SystemConfig& config = SystemConfig::Instance();
  GoOn([&] { pool.Initialize(config.RuntimeResourcePath, text, DeleteAssetInterval, config.ReleaseMode); });
  pool.GetJson = decltype(pool.GetJson)::Of<&GetJsonByObjectPool>();
}

void TakeExternals(const std::string& text) {
  if (!text.empty()) ObjectPool::Instance().SetExternalInfo(text);
}

void TakeVersions(const std::string& text) {
  GoOn([&] { ObjectPool::Instance().SetVersionInfo(text); });
}

void TakeAssetsInfo(const std::string& text) {
  std::set<std::string> paths;
  for (const std::string& line : CommonUtils::ParseList(text, '\n')) paths.insert(line);
  ObjectPool& pool = ObjectPool::Instance();
  pool.RemoteURL = SystemConfig::Instance().RemoteResourcesUrl;
  GoOn([&] { pool.SetStreamingAssetsFilesInfo(paths); });
  LoggerHelper::Info("LoadAssetsInfo: {0}", paths.size());
}

constexpr Manifest Released[] = {
    {"NICKNAME_MK", &ManifestPaths::NICKNAME_MK, IsReskinned, ReadInstalled, TakeNameMap},
    {"SINGLESPRITE_MK", &ManifestPaths::SINGLESPRITE_MK, HasReskinSettings, ReadZipped, TakeSingleSprites},
    {"mk", &ManifestPaths::MK, Always, ReadInstalled, InitializePool},
    {"EXTERNALS_MK", &ManifestPaths::EXTERNALS_MK, IsOnDisk, ReadShipped, TakeExternals},
};
constexpr Manifest OnTheWeb[] = {
    {"mk", &ManifestPaths::WebMain, Always, ReadFromServer, InitializePool},
    {"versions", &ManifestPaths::WebVersions, Always, ReadFromServer, TakeVersions},
};
constexpr Manifest ShippedFiles[] = {
    {"ASSETS_MK", &ManifestPaths::ASSETS_MK, Always, ReadZipped, TakeAssetsInfo},
};

Routine<bool> ReadAll(std::span<const Manifest> manifests, Load load) {
  for (const Manifest& manifest : manifests) {
    if (!manifest.isRead()) continue;
    const Content text = co_await manifest.read(manifest, load);
    if (!text) co_return false;
    manifest.receive(*text);
  }
  co_return true;
}

void LogAssetRoot(std::string_view title) {
  LoggerHelper::Info("[{0}] assetRootPath:{1}", title, ObjectPool::Instance().ASSET_ROOT_PATH);
}

// Loose files, without a package.
bool LoadForDevelopment() {
  const std::string path = SystemConfig::Instance().RuntimeResourcePath + ManifestPaths::Instance().MK;
  const Content text = FileUtils::LoadFile(path);
  if (!text) {
    LoggerHelper::Error(WithoutStack("[开发模式] 文件:{0}未找到 InitObjectPool[Fail]"), path);
    return false;
  }
  LoggerHelper::Info("[开发模式] 加载:{0} InitObjectPool[Start]", path);
  InitializePool(*text);
  LogAssetRoot("开发模式");
  return true;
}

void AddSceneNames(std::string_view cfgKey, std::set<std::string>& names) {
  for (std::string& name : CommonUtils::ParseList(SystemConfig::GetValueInCfg(cfgKey)))
    names.insert(std::move(name));
}

void SetSwitches() {
  ObjectPool& pool = ObjectPool::Instance();
  pool.IsRunInMemory = SystemConfig::Instance().IsRunInMemory;
  pool.SetIsWWW(SystemConfig::IsOnInCfg("IsWWWLoad"));
  pool.SetIsAsync(SystemConfig::GetValueInCfg("IsAsyncLoad") != "0");
  pool.SockpuppetCode = SystemConfig::GetValueInCfg("SockpuppetCode");
  AddSceneNames("SkipStaticBatchScenes", SceneResource::Instance().SkipStaticBatchScenes);
  AddSceneNames("NoLowModelScenes", SceneResource::Instance().NoLowModelScenes);
}
}  // namespace

Routine<bool> LoadManifests(Stopwatch sinceWorld) {
  SetSwitches();
  const StartMode mode = GetStartMode();
  if (mode == StartMode::None) co_return false;
  const bool isPhone = IsPhone(mode);
  if (!isPhone && !SystemConfig::Instance().ReleaseMode) co_return LoadForDevelopment();

  SockpuppetLoader::Instance().Sockpuppet = SystemConfig::IsOnInCfg("Sockpuppet");
  const Load load{isPhone ? PhoneTitle : DesktopTitle, sinceWorld};
  const bool isRead = co_await ReadAll(Released, load);
  if (isRead) LogAssetRoot(load.title);
  co_return isRead;
}

Routine<> LoadAssetsInfoFromStream() {
  const Load load{PhoneTitle, {}};
  co_await ReadAll(ShippedFiles, load);
}

Routine<bool> LoadResourcesMkAtWeb(std::string logTitle) {
  const Load load{logTitle, {}};
  const bool isRead = co_await ReadAll(OnTheWeb, load);
  if (isRead) LogAssetRoot(logTitle);
  co_return isRead;
}
}  // namespace engine
