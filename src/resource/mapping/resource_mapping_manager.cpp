#include "resource/mapping/resource_mapping_manager.h"

#include <algorithm>
#include <utility>

#include "foundation/crypto/md5_utils.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/io_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/files/xml_utils.h"
#include "foundation/http/http_wrappr.h"
#include "foundation/http/web_page.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/text_utils.h"
#include "loader/update/version_manager.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "resource/mapping/pack_waiters.h"

using namespace platform;
using foundation::OnceAMinute;

namespace {
constexpr double ListRetryPause = 1;  // seconds
constexpr int BitsOfAMegabyte = 20;

struct MappingNames : foundation::Names<MappingNames> {
  // Keys of the cfg.
  const std::string IsSmallPackage = Text(11172), SmallPackageUrl = Text(11173);
  // Keys of the packs' cfg. With "Md5" behind them, these name the digests of the lists.
  const std::string AddtiveResourceList = Text(11174), ResourceMapping = Text(11175);
  const std::string OnActionAllPackageFinish = Text(11176);
};

bool IsSmallPackage() { return SystemConfig::IsOnInCfg(MappingNames::Instance().IsSmallPackage); }

struct Download {
  std::string text, error;
};

Routine<Download> FetchText(std::string url) {
  const Reply<Download> reply;
  const auto succeed = [reply](std::string_view text) { reply({std::string(text), ""}); };
  const auto fail = [reply](std::string_view error) { reply({"", std::string(error)}); };
  HttpWrappr::Instance()->LoadWwwText(url, false, Action<std::string_view>::Unowned(succeed),
                                      Action<std::string_view>::Unowned(fail));
  co_return co_await reply;
}

// The file from which the text was read, to be known by its digest: the text has lost the byte-order mark
// that may have stood before it. Raises if the digest is that of another file. An empty one fits any.
std::string FileOf(const std::string& text, std::string_view digest) {
  for (const std::string& file : {text, "\uFEFF" + text}) {
    if (digest.empty() || MD5Utils::CreateMD5(file) == digest) return file;
  }
  throw Error("its digest is not that of the cfg");
}

// Raises unless the text is a list. A server's error may be whole XML, too, and as a list without packs it
// would say that all are there.
template <class Row> std::vector<Row> ReadRows(std::string_view text, const XmlElement& root) {
  std::vector<Row> rows = XMLUtils::LoadXMLText<Row>(text);
  const bool isEmpty = root.children.empty() && foundation::Trim(root.text).empty();
  const auto namesPack = [](const Row& row) { return !row.PackageName.empty(); };
  if (!isEmpty && std::ranges::none_of(rows, namesPack)) throw Error("none of its rows names a pack");
  return rows;
}
}  // namespace

// Start-up.

void ResourceMappingManager::Init() {
  const Ref<VersionManager> repair = VersionManager::Instance();
  if (!IsSmallPackage() || (repair && repair->IsCleared())) return;
  LoggerHelper::Info("ResourceMappingManager.Init");
  using Pack = const AddtiveResourceData&;
  downloadManager.HandlePackageBegin = Action<Pack>::Of<&ResourceMappingManager::HandlePackageBegin>(this);
  downloadManager.HandlePackageProgress =
      Action<Pack, float>::Of<&ResourceMappingManager::HandlePackageProgress>(this);
  downloadManager.HandlePackageFinish = Action<Pack>::Of<&ResourceMappingManager::HandlePackageFinish>(this);
  if (repair) repair->clearing.Add<&ResourceMappingManager::StopDownloadPackage>(this);
  foundation::DriverHost::Start(InitAsync());
}

// The loop's condition doesn't wait for the lists itself, since GCC 12 makes code of that which crashes.
Routine<> ResourceMappingManager::InitAsync() {
  for (;;) {
    const bool areThere = co_await LoadLists();
    if (areThere) break;
    co_await RealSeconds(ListRetryPause);
  }
  initSuccess = true;
  downloadManager.DownloadPackage();
}

// The cfg is read again each time, since a list that it refuses may belong to a newer one.
Routine<bool> ResourceMappingManager::LoadLists() {
  const bool hasCfg = co_await LoadCfg();
  if (!hasCfg) co_return false;
  if (!downloadManager.KnowsPacks()) {
    const bool hasPacks = co_await LoadPackages();
    if (!hasPacks) co_return false;
  }
  co_return co_await LoadMappings();
}

Routine<bool> ResourceMappingManager::LoadCfg() {
  const std::string url = SystemConfig::GetValueInCfg(MappingNames::Instance().SmallPackageUrl);
  const bool isWhole = co_await downloadManager.LoadCfgInfo(url);
  // Any XML has entries, also a server's error.
  const std::string& listKey = MappingNames::Instance().AddtiveResourceList;
  if (isWhole && !downloadManager.GetValueInReplaceResource(listKey).empty()) co_return true;
  LoggerHelper::Error(OnceAMinute("the cfg of packs is not there: {0}"), url);
  co_return false;
}

Routine<bool> ResourceMappingManager::LoadPackages() {
  try {
    auto packs = co_await LoadList<AddtiveResourceData>(MappingNames::Instance().AddtiveResourceList);
    std::ranges::stable_sort(packs, {}, &AddtiveResourceData::Level);
    downloadManager.Init();
    downloadManager.SetAllAddtiveResourceList(packs);
    co_return true;
  } catch (const std::exception& error) {
    LoggerHelper::Error(OnceAMinute("the list of packs is not there: {0}"), error.what());
  }
  co_return false;
}

Routine<bool> ResourceMappingManager::LoadMappings() {
  try {
    const auto mappings = co_await LoadList<ResourceMappingData>(MappingNames::Instance().ResourceMapping);
    for (const ResourceMappingData& mapping : mappings) {
      if (!allResourceMappingDic.Add(mapping.SourcePath, mapping))
        LoggerHelper::Error("Same key already in m_allResourceMappingDic: {0}", mapping.SourcePath);
    }
    co_return true;
  } catch (const std::exception& error) {
    LoggerHelper::Error(OnceAMinute("the list of substitutes is not there: {0}"), error.what());
  }
  co_return false;
}

// Takes the copy of the last start, if that is still the list which the cfg means.
template <class Row> Routine<std::vector<Row>> ResourceMappingManager::LoadList(std::string key) const {
  const std::string url = downloadManager.GetValueInReplaceResource(key);
  const std::string digest = foundation::LowerCased(downloadManager.GetValueInReplaceResource(key + "Md5"));
  const std::string folder = Folders::Instance().data + ConstString::Instance().RutimeResourceConfig;
  const std::string path = foundation::SafePath::JoinName(folder, IOUtils::GetFileName(url));
  if (Files::Exists(path)) {
    const PoolJob copy([path] { return MD5Utils::BuildFileMd5(path); });
    const std::string found = co_await copy;
    if (found == digest) {
      const std::string text = FileUtils::LoadFile(path).value_or("");
      co_return ReadRows<Row>(text, XmlElement::Parse(text));
    }
  }
  const Download download = co_await FetchText(url);
  if (!download.error.empty()) throw Error("{}: {}", url, download.error);
  const XmlElement root = XmlElement::Parse(download.text);
  if (foundation::IsWebPage(root)) throw Error("a web page came in its place");
  const std::string file = FileOf(download.text, digest);  // first, since each bad row costs a line
  std::vector<Row> rows = ReadRows<Row>(download.text, root);
  RunLogged("the copy of a list", [&] { FileUtils::SaveBytes(path, file); });
  co_return rows;
}

void ResourceMappingManager::LoadUI() {
  if (IsSmallPackage()) uiManager.LoadUI();
}

// Paths.

std::string ResourceMappingManager::GetResMapping(std::string_view resourceName) {
  const ResourceMappingManager& self = GetInstance();
  const ResourceMappingData* mapping = self.allResourceMappingDic.Find(resourceName);
  return mapping && self.IsReplaced(*mapping) ? mapping->TargetPath : std::string(resourceName);
}

ResourceMappingManager::Paths ResourceMappingManager::GetResMappings(const Paths& resourcesName) {
  const ResourceMappingManager& self = GetInstance();
  const bool isAnyReplaced = std::ranges::any_of(resourcesName, [&](const std::string& path) {
    const ResourceMappingData* mapping = self.allResourceMappingDic.Find(path);
    return mapping && self.IsReplaced(*mapping);
  });
  if (!isAnyReplaced) return resourcesName;
  Paths paths;
  for (const std::string& path : resourcesName) paths.push_back(self.GetReplaceRes(path));
  return paths;
}

bool ResourceMappingManager::IsMissing(std::string_view resourceName) {
  const ResourceMappingData* mapping = GetInstance().allResourceMappingDic.Find(resourceName);
  return mapping && mapping->TargetPath.empty() && GetInstance().IsReplaced(*mapping);
}

std::string ResourceMappingManager::GetReplaceRes(std::string_view resourceName) const {
  const ResourceMappingData* mapping = allResourceMappingDic.Find(resourceName);
  return mapping ? mapping->TargetPath : std::string(resourceName);
}

// Levels.

bool ResourceMappingManager::IsLevelReady(int32_t level) {
  CheckPreDownload(level);
  return downloadManager.IsLevelDownloaded(level);
}

int32_t ResourceMappingManager::GetNecessaryResources(int32_t level) {
  currentPlayerLevel = level;
  downloadList = downloadManager.GetAllNecessaryResources(level);
  downloadTotalCounter = downloadCurrentCounter = 0;
  for (const ResourceDownloadManager::Pack& pack : downloadList) downloadTotalCounter += pack->FileSize;
  downloadManager.JumpDownloadQueue(downloadList);
  return static_cast<int32_t>(downloadTotalCounter >> BitsOfAMegabyte);
}

// While packs come, those that were pulled have their turn by themselves.
void ResourceMappingManager::DownloadNecessaryResources() {
  if (downloadManager.DownloadIsAllDone()) downloadManager.DownloadPackage();
}

// Reports.

void ResourceMappingManager::HandlePackageBegin(const AddtiveResourceData& pack) {
  currentPackageName = pack.PackageName;
  ActionPackageBegin(pack.PackageName);
}

// Other packs don't count, though the player sees their names.
void ResourceMappingManager::HandlePackageProgress(const AddtiveResourceData& pack, float progress) {
  const bool isAwaited = std::ranges::any_of(
      downloadList, [&](const auto& awaited) { return awaited->PackageName == pack.PackageName; });
  const float ofThis = isAwaited ? static_cast<float>(pack.FileSize) * progress : 0;
  const float sum = static_cast<float>(downloadCurrentCounter) + ofThis;
  ActionPackageProgress(pack.PackageName,
                        downloadTotalCounter > 0 ? sum / static_cast<float>(downloadTotalCounter) : 1);
}

void ResourceMappingManager::HandlePackageFinish(const AddtiveResourceData& pack) {
  PackCame::Instance().Raise();
  const size_t hasCome = std::erase_if(
      downloadList, [&](const auto& awaited) { return awaited->PackageName == pack.PackageName; });
  if (hasCome == 0) return;
  downloadCurrentCounter += pack.FileSize;
  if (!downloadList.empty()) return;
  const bool isReady = downloadManager.GetAllNecessaryResources(currentPlayerLevel).empty();
  ActionAllPackageFinish(isReady);
  EventDispatcher::TriggerEvent(MappingNames::Instance().OnActionAllPackageFinish, isReady);
}
