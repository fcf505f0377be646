#include "engine/start/world/resource_manifests.h"

#include <optional>
#include <set>
#include <span>

#include "engine/start/boot/game_loading.h"
#include "engine/start/world/manifest_sources.h"
#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/value_parsers.h"
#include "loader/files/file_access_manager.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/object_pool.h"
#include "resource/reskin/sockpuppet_loader.h"
#include "scene/loading/scene_resource.h"

namespace engine {
namespace {
using namespace foundation;
using namespace platform;

constexpr int32_t DeleteAssetInterval = 60;  // seconds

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

  const std::string VestSetting = Text(124);  // a key of the cfg
};

struct Manifest {
  std::string_view label;
  const std::string ManifestPaths::*path;
  bool (*isRead)();
  ManifestSource read;
  void (*receive)(const std::string& text);
};

// When a manifest is read.

bool Always() { return true; }
bool IsReskinned() { return SockpuppetLoader::Instance().Sockpuppet; }
bool HasReskinSettings() {
  return !SystemConfig::GetValueInCfg(ManifestPaths::Instance().VestSetting).empty();
}
bool IsOnDisk() { return !SystemConfig::Instance().IsRunInMemory; }

// What becomes of their texts.

void TakeNameMap(const std::string& text) { SockpuppetLoader::Instance().Initialize(text); }

void TakeSingleSprites(const std::string& text) {
  SockpuppetLoader::Instance().SetSingleSprites(CommonUtils::ParseMap(text));
}

std::string GetJsonByObjectPool(std::string_view fileName) {
  if (!FileAccessManager::IsFileExist(fileName)) return "";
  return FileAccessManager::LoadText(fileName).value_or("");
}

void InitializePool(const std::string& text) {
  ObjectPool& pool = ObjectPool::Instance();
  const SystemConfig& config = SystemConfig::Instance();
  pool.Initialize(config.RuntimeResourcePath, text, DeleteAssetInterval, config.ReleaseMode);
  pool.GetJson = decltype(pool.GetJson)::Of<&GetJsonByObjectPool>();
}

void TakeExternals(const std::string& text) {
  if (!text.empty()) ObjectPool::Instance().SetExternalInfo(text);
}

void TakeVersions(const std::string& text) { AssetManifest::Instance().SetVersionInfo(text); }

void TakeAssetsInfo(const std::string& text) {
  std::set<std::string> paths;
  for (const std::string& line : CommonUtils::ParseList(text, '\n')) paths.insert(line);
  ObjectPool& pool = ObjectPool::Instance();
  pool.SetRemoteURL(SystemConfig::Instance().RemoteResourcesUrl);
  pool.SetStreamingAssetsFilesInfo(paths);
  LoggerHelper::Info("LoadAssetsInfo: {0}", paths.size());
}

constexpr Manifest MainManifest{"mk", &ManifestPaths::MK, Always, ReadInstalled, InitializePool};
constexpr Manifest Released[] = {
    {"NICKNAME_MK", &ManifestPaths::NICKNAME_MK, IsReskinned, ReadInstalled, TakeNameMap},
    {"SINGLESPRITE_MK", &ManifestPaths::SINGLESPRITE_MK, HasReskinSettings, ReadZipped, TakeSingleSprites},
    MainManifest,
    {"EXTERNALS_MK", &ManifestPaths::EXTERNALS_MK, IsOnDisk, ReadShipped, TakeExternals},
};
constexpr Manifest OnTheWeb[] = {
    {"mk", &ManifestPaths::WebMain, Always, ReadFromServer, InitializePool},
    {"versions", &ManifestPaths::WebVersions, Always, ReadFromServer, TakeVersions},
};
constexpr Manifest ShippedFiles[] = {
    {"ASSETS_MK", &ManifestPaths::ASSETS_MK, Always, ReadZipped, TakeAssetsInfo},
};

// A damaged manifest ends start-up with a line that names it.
void HandOver(const Manifest& manifest, const std::string& text) {
  try {
    manifest.receive(text);
  } catch (const Error& error) {
    throw Error("{}: {}", ManifestPaths::Instance().*manifest.path, error.what());
  }
}

Routine<bool> ReadAll(std::span<const Manifest> manifests, std::string_view title, Stopwatch sinceWorld) {
  for (const Manifest& manifest : manifests) {
    if (!manifest.isRead()) continue;
    const std::string& path = ManifestPaths::Instance().*manifest.path;
    const ManifestRequest request{manifest.label, path, title, sinceWorld};
    const std::optional<std::string> text = co_await manifest.read(request);
    if (!text) co_return false;
    HandOver(manifest, *text);
  }
  co_return true;
}

void LogAssetRoot(std::string_view title) {
  LoggerHelper::Info("[{0}] assetRootPath:{1}", title, ObjectPool::Instance().ASSET_ROOT_PATH);
}

// Loose files, without a package.
bool LoadForDevelopment() {
  const std::string path = SystemConfig::Instance().RuntimeResourcePath + ManifestPaths::Instance().MK;
  const std::optional<std::string> text = FileUtils::LoadFile(path);
  if (!text) {
    LoggerHelper::Error(WithoutStack("[开发模式] 文件:{0}未找到 InitObjectPool[Fail]"), path);
    return false;
  }
  LoggerHelper::Info("[开发模式] 加载:{0} InitObjectPool[Start]", path);
  HandOver(MainManifest, *text);
  LogAssetRoot("开发模式");
  return true;
}

void AddSceneNames(std::string_view cfgKey, std::set<std::string>& names) {
  for (std::string& name : CommonUtils::ParseList(SystemConfig::GetValueInCfg(cfgKey)))
    names.insert(std::move(name));
}

void SetPoolSwitches() {
  ObjectPool& pool = ObjectPool::Instance();
  pool.IsRunInMemory = SystemConfig::Instance().IsRunInMemory;
  pool.SetIsWWW(SystemConfig::IsOnInCfg("IsWWWLoad"));
  pool.SetIsAsync(SystemConfig::GetValueInCfg("IsAsyncLoad") != "0");
  pool.SockpuppetCode = SystemConfig::GetValueInCfg("SockpuppetCode");
  AddSceneNames("SkipStaticBatchScenes", SceneResource::Shared().SkipStaticBatchScenes);
  AddSceneNames("NoLowModelScenes", SceneResource::Shared().NoLowModelScenes);
}
}  // namespace

Routine<bool> LoadManifests(Stopwatch sinceWorld) {
  SetPoolSwitches();
  const StartMode mode = GetStartMode();
  if (mode == StartMode::None) co_return false;
  const bool isPhone = IsPhone(mode);
  if (!isPhone && !SystemConfig::Instance().ReleaseMode) co_return LoadForDevelopment();

  SockpuppetLoader::Instance().Sockpuppet = SystemConfig::IsOnInCfg("Sockpuppet");
  const std::string_view title = isPhone ? PhoneTitle : DesktopTitle;
  const bool isRead = co_await ReadAll(Released, title, sinceWorld);
  if (isRead) LogAssetRoot(title);
  co_return isRead;
}

Routine<> LoadAssetsInfoFromStream() { co_await ReadAll(ShippedFiles, PhoneTitle, {}); }

Routine<bool> LoadResourcesMkAtWeb(std::string logTitle) {
  const bool isRead = co_await ReadAll(OnTheWeb, logTitle, {});
  if (isRead) LogAssetRoot(logTitle);
  co_return isRead;
}
}  // namespace engine
