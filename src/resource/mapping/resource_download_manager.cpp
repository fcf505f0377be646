#include "resource/mapping/resource_download_manager.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "foundation/files/file_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/files/string_externsions.h"
#include "foundation/log/driver_logger.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/const_string.h"
#include "foundation/text/text_utils.h"
#include "foundation/text/value_parsers.h"
#include "loader/configuration/cfg_chain.h"
#include "loader/download/shown_download.h"
#include "loader/package/pkg_file_utils.h"
#include "loader/update/digest_check.h"
#include "loader/version/version_names.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "resource/pool/object_pool.h"

using namespace platform;
using foundation::OnceAMinute, loader::CfgChain;

namespace {
struct PackNames : foundation::Names<PackNames> {
  // Keys of the packs' cfg.
  const std::string LevelThreshold = Text(11165), ForceDownloadNotNecessary = Text(11166),
                    WebResourceUrl = Text(11168), TestNotDownloadSP = Text(11169), CheckSPMd5 = Text(11170),
                    SafeCheckDownload = Text(11171);
  const std::string DownloadedInfo = Text(11167);  // the record's file
  const std::string Suffix = Text(110030);
};

constexpr double RetryPause = 1, DamagePause = 30;  // seconds
constexpr uint32_t FirstCheckMs = 60'000;
constexpr int32_t CheckIntervalMs = 30'000;
constexpr size_t DigestLength = 32;
constexpr int64_t MostBytes = int64_t{1} << 40;  // of a pack, so that their sum is a number

std::string RecordPath() {
  return Folders::Instance().data + ConstString::Instance().RutimeResourceConfig +
         PackNames::Instance().DownloadedInfo;
}

// Where the zip of a pack is kept until it is unpacked. Each start empties that folder. Raises for a name
// that cannot be a file's.
std::string PathOfZip(const AddtiveResourceData& pack) {
  if (pack.PackageName.empty()) throw Error("a pack has no name");
  const std::string name = fmt::format("{}_{}{}", foundation::ReplaceAll(pack.PackageName, "/", "$"),
                                       pack.Md5, PackNames::Instance().Suffix);
  return foundation::SafePath::JoinName(
      SystemConfig::Instance().RuntimeResourcePath + loader::VersionNames::Instance().PatchesFolder, name);
}

// Whoever hears of a pack cannot end its download by a failure.
template <class Call> void Report(const Call& report) { RunLogged("the report of a pack", report); }
}  // namespace

// Settings.

Routine<bool> ResourceDownloadManager::LoadCfgInfo(std::string cfgUrl) {
  using enum CfgChain::Redirect::Gathered;
  DriverLogger::Info(OnceAMinute("ReplaceResource: {0}"), cfgUrl);
  std::vector<CfgChain::Redirect> redirects;
  if (const auto versionKey = CfgChain::FindVersionKey(SystemConfig::VERSION_URL_KEY))
    redirects.push_back({*versionKey, IsDropped, "ReplaceResource programVerStr: "});
  redirects.push_back({std::string(SystemConfig::CFG_PARENT_KEY), Stays, "ReplaceResource parent: "});

  const Reply<bool> answer;
  const auto take = [this, answer](bool isWhole, const foundation::CfgTable& gathered) {
    cfgInfo = gathered;
    answer(isWhole);
  };
  CfgChain::Walk(cfgUrl, std::move(redirects), CfgChain::Answer::Of(Ref<const Object>(*this), take));
  co_return co_await answer;
}

std::string ResourceDownloadManager::GetValueInReplaceResource(std::string_view key) const {
  const std::string* value = cfgInfo.Find(key);
  return value ? *value : "";
}

void ResourceDownloadManager::Init() {
  const PackNames& names = PackNames::Instance();
  const auto isOn = [&](const std::string& key) { return GetValueInReplaceResource(key) == "1"; };
  ReadLevelThreshold();
  forceDownloadNotNecessary = isOn(names.ForceDownloadNotNecessary);
  testNotDownloadSP = isOn(names.TestNotDownloadSP);
  checkSPMd5 = isOn(names.CheckSPMd5);
  LoadDownloadedFiles();
  if (isOn(names.SafeCheckDownload))
    safeCheckDownloadTimer = TimerHeap::AddTimer(
        FirstCheckMs, CheckIntervalMs, Action<>::Of<&ResourceDownloadManager::DownloadPackage>(this));
}

void ResourceDownloadManager::ReadLevelThreshold() {
  const std::string text = GetValueInReplaceResource(PackNames::Instance().LevelThreshold);
  if (text.empty()) return;
  try {
    std::vector<int32_t> levels = CommonUtils::ParseListAny<int32_t>(text);
    if (levels.size() < 2 || std::ranges::adjacent_find(levels, std::greater_equal()) != levels.end())
      throw Error("levels must rise, from the first to at least a second");
    LevelThreshold = std::move(levels);
    LoggerHelper::Info("New LevelThreshold: {0}", CommonUtils::PackList(LevelThreshold));
  } catch (const Error& error) {
    LoggerHelper::Error("the level thresholds {0} are refused: {1}", text, error.what());
  }
}

// A new version empties the folder of packs, and then their record must not outlive them.
void ResourceDownloadManager::LoadDownloadedFiles() {
  const std::string path = RecordPath();
  if (Files::List(ObjectPool::Instance().ASSET_SP_PATH).empty()) Files::Delete(path);
  const std::string record = FileUtils::LoadFile(path).value_or("");
  for (const std::string_view line : foundation::Split(record, '\n')) {
    if (line.empty()) continue;
    const size_t nameEnd = line.rfind('_');
    if (nameEnd == line.npos || line.size() < nameEnd + 1 + DigestLength) {
      LoggerHelper::Error("{0}{1} {2}", line, line.size(), nameEnd + 1 + DigestLength);
    } else {
      downloadedPackages.Set(line.substr(0, nameEnd), std::string(line.substr(nameEnd + 1, DigestLength)));
    }
  }
}

void ResourceDownloadManager::SaveDownloadedFile() const {
  std::string record;
  for (const auto& [name, digest] : downloadedPackages) {
    if (!name.empty() && !digest.empty()) record += fmt::format("{}_{}\n", name, digest);
  }
  FileUtils::SaveText(RecordPath(), record);
}

void ResourceDownloadManager::SetAllAddtiveResourceList(const std::vector<AddtiveResourceData>& list) {
  allPacks.emplace();
  for (const AddtiveResourceData& row : list) {
    const Pack pack = std::make_shared<AddtiveResourceData>(row);
    if (!allPacks->Add(row.PackageName, pack)) {
      LoggerHelper::Error("the pack {0} is in the list twice", row.PackageName);
      continue;
    }
    pack->FileSize = std::clamp(row.FileSize, int64_t{0}, MostBytes);
    const std::string* digest = downloadedPackages.Find(row.PackageName);
    if (checkSPMd5 && digest && *digest != row.Md5) downloadedPackages.Remove(row.PackageName);
    pack->IsDownloaded = downloadedPackages.Contains(row.PackageName);
    normalQueue.push_back(pack);
  }
}

// Downloading.

void ResourceDownloadManager::DownloadPackage() {
  if (isStopDownload || testNotDownloadSP || !allPacks || !download.IsDone()) return;
  download = foundation::DriverHost::Start(Download());
}

void ResourceDownloadManager::StopDownloadPackage() {
  isStopDownload = true;
  download.Stop();
  unpacking.reset();
  TimerHeap::DelTimer(std::exchange(safeCheckDownloadTimer, TimerHeap::INVALID_ID));
}

Routine<> ResourceDownloadManager::Download() {
  co_await NextFrame();
  while (const Pack pack = TakeNext()) {
    if (pack->Level > GetNextLevelThreshold()) co_return;
    const double pause = co_await Bring(pack);
    if (pause > 0) co_await RealSeconds(pause);
  }
  AllDownloadFinished();
}

ResourceDownloadManager::Pack ResourceDownloadManager::TakeNext() {
  for (;;) {
    std::deque<Pack>& queue = highQueue.empty() ? normalQueue : highQueue;
    if (queue.empty()) return nullptr;
    const Pack head = queue.front();
    if (!head->IsDownloaded) return head;
    queue.pop_front();
    Report([&] { HandlePackageFinish(*head); });
  }
}

Routine<double> ResourceDownloadManager::Bring(Pack pack) {
  Report([&] { HandlePackageBegin(*pack); });
  std::string path;
  try {
    path = PathOfZip(*pack);
  } catch (const Error& error) {
    LoggerHelper::Error(OnceAMinute("DownloadPackage Error: file name is bad {0}: {1}"), pack->PackageName,
                        error.what());
    co_return RetryPause;
  }
  try {
    const double pause = co_await Fetch(pack, path);
    if (pause > 0) co_return pause;
    const auto unpack = [path, folder = ObjectPool::Instance().ASSET_SP_PATH](const std::stop_token& stop) {
      PkgFileUtils::DecompressToDirectory(folder, path, PkgFileUtils::EndIfStopped(stop), true);
    };
    co_await unpacking.emplace(unpack);
    Record(*pack);
  } catch (const std::exception& error) {
    LoggerHelper::Except(error);
    co_return DamagePause;
  }
  RunLogged("the zip of a pack", [&] { Files::Delete(path); });
  co_return 0;
}

Routine<double> ResourceDownloadManager::Fetch(Pack pack, std::string path) {
  const std::string fileName = StringExternsions::FileName(path);
  // One that could not be unpacked is still there.
  if (!Files::Exists(path)) {
    const std::string url = GetValueInReplaceResource(PackNames::Instance().WebResourceUrl) + fileName;
    const auto tell = [this, pack](float share) { Report([&] { HandlePackageProgress(*pack, share); }); };
    const auto progress = Action<float>::Of(Ref<const Object>(*this), tell);
    const std::string failure = co_await loader::FetchFile(url, path, progress);
    if (!failure.empty()) {
      LoggerHelper::Info(OnceAMinute("DownloadPackageError: {0} error: {1}"), url, failure);
      co_return RetryPause;
    }
  }
  const bool isWhole = co_await loader::HasDigest(
      path, pack->Md5, "DownloadPackage Error: md5 not match {0} targetMd5: {1} curMd5: {2}", fileName);
  co_return isWhole ? 0 : DamagePause;
}

void ResourceDownloadManager::Record(AddtiveResourceData& pack) {
  downloadedPackages.Set(pack.PackageName, pack.Md5);
  SaveDownloadedFile();
  pack.IsDownloaded = true;
}

void ResourceDownloadManager::AllDownloadFinished() {
  isAllDone = true;
  LoggerHelper::Info("DownloadPackage all done: {0}", downloadedPackages.Count());
  TimerHeap::DelTimer(std::exchange(safeCheckDownloadTimer, TimerHeap::INVALID_ID));
}

// Questions.

bool ResourceDownloadManager::IsPackageDownloaded(std::string_view packageName) const {
  if (isAllDone) return true;
  const Pack* pack = allPacks ? allPacks->Find(packageName) : nullptr;
  if (pack) return (*pack)->IsDownloaded;
  LoggerHelper::Error(OnceAMinute("packageName is not in m_allAddtiveResourceDic: {0}"), packageName);
  return false;
}

bool ResourceDownloadManager::IsLevelDownloaded(int32_t level) const {
  return testNotDownloadSP || GetAllNecessaryResources(level).empty();
}

ResourceDownloadManager::Packs ResourceDownloadManager::GetAllNecessaryResources(int32_t level) const {
  Packs missing;
  if (isAllDone || !allPacks) return missing;
  for (const bool isNecessary : {true, false}) {
    if (!isNecessary && !forceDownloadNotNecessary) continue;
    for (const auto& [name, pack] : *allPacks) {
      if (pack->IsNecessary == isNecessary && pack->Level <= level && !pack->IsDownloaded)
        missing.push_back(pack);
    }
  }
  return missing;
}

void ResourceDownloadManager::JumpDownloadQueue(const Packs& packs) {
  highQueue.insert(highQueue.end(), packs.begin(), packs.end());
}

void ResourceDownloadManager::CheckPreDownload(int32_t level) {
  const int32_t before = GetNextLevelThreshold();
  playerLevel = level;
  if (GetNextLevelThreshold() != before) DownloadPackage();
}

// A level below the first threshold belongs to the first band, and above the last one nothing is held back.
int32_t ResourceDownloadManager::GetNextLevelThreshold() const {
  const auto next = std::upper_bound(LevelThreshold.begin() + 1, LevelThreshold.end(), playerLevel);
  return next == LevelThreshold.end() ? std::numeric_limits<int32_t>::max() : *next;
}
