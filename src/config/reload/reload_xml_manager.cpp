#include "config/reload/reload_xml_manager.h"

#include <algorithm>
#include <ranges>
#include <vector>

#include "config/reload/reload_xml_callbacks.h"
#include "config/tables/xml_manager.h"
#include "config/xml/decode_error.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/files/string_externsions.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/one_line.h"
#include "platform/core/singleton.h"
#include "platform/core/waits.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/net/url.h"
#include "platform/net/web_request.h"

using namespace config;
using namespace platform;
using foundation::DriverHost;

namespace {
struct Paths : foundation::Names<Paths> {
  const std::string HOT_UPDATE_NAME = Text(155);
  const std::string HotFolder = Text(156);      // follows the config folder
  const std::string LocalFolder = Text(11164);  // follows the folder of the loose files
};

void LogFailure(const std::exception& error) { LoggerHelper::Error("Reload Error:{0}", error.what()); }
void LogMissing(std::string_view place) { LoggerHelper::Error("Reload Error:{0} 不存在！", place); }

const std::string& ListName() { return Paths::Instance().HOT_UPDATE_NAME; }

std::string HotFolder() {
  return Folders::Instance().data + ConstString::Instance().RutimeResourceConfig +
         Paths::Instance().HotFolder;
}

std::string HotPath(std::string_view name) { return foundation::SafePath::JoinName(HotFolder(), name); }

// Logs why not.
bool IsFitName(std::string_view name) try {
  constexpr size_t MaxSize = 200;  // the disk must also take the name of the file's draft
  if (name.size() > MaxSize) throw Error("the name {:?} is too long", foundation::OneLine(name));
  if (HotPath(name) == HotPath(ListName())) throw Error("the name {:?} is that of the list itself", name);
  return true;
} catch (const Error& error) {
  LogFailure(error);
  return false;
}

HotInfo ReadFitNames(std::string_view listText) {
  HotInfo files;
  for (const auto& [name, version] : ReadHotUpdateInfo(listText)) {
    if (IsFitName(name)) files.Add(name, version);
  }
  return files;
}

// Left as it is, a "?", "#" or "%" in the name would lead to another file. Only a server decodes it again.
std::string UrlOf(std::string_view name) {
  std::string url = foundation::ReplaceAll(SystemConfig::Instance().RemoteHotUpdateUrl, "\\", "/");
  if (!url.ends_with('/')) url += '/';
  return url + (ToLocalPath(url) ? std::string(name) : EncodeFormText(name));
}

// Gives the bytes, or none after a failure.
Routine<std::optional<std::string>> Fetch(std::string url) {
  const std::shared_ptr<WebRequest> request = WebRequest::Get(url);
  const bool isDone = co_await Done(request);
  if (!isDone || !request->GetError().empty()) co_return std::nullopt;
  co_return request->GetBytes();
}

Routine<> DownloadNewFiles(HotInfo files) {
  for (const std::string& name : std::views::keys(files)) {
    const std::optional<std::string> bytes = co_await Fetch(UrlOf(name));
    if (bytes) {
      ReloadXmlManager::SaveBytes(HotPath(name), *bytes);
    } else {
      Files::Delete(HotPath(name));  // what an earlier update has left would pass for this version
    }
  }
}

void Patch(std::string_view fileName, std::string_view text) {
  XMLManager::OverrideData(StringExternsions::TrimSuffix(fileName), text);
}

Routine<> DownloadNewFilesForWeb(HotInfo files) {
  for (const std::string& name : std::views::keys(files)) {
    const std::string url = UrlOf(name);
    const std::optional<std::string> bytes = co_await Fetch(url);
    try {
      bytes ? Patch(name, *bytes) : LogMissing(url);
    } catch (const std::exception& error) {
      LogFailure(error);
    }
  }
}

// The table is unknown or does not open: neither the text nor the machine is to blame.
bool IsFaultOfTable(const std::exception& error) {
  return dynamic_cast<const Error*>(&error) && !dynamic_cast<const DecodeError*>(&error) &&
         !dynamic_cast<const FileError*>(&error);
}

// False if the file is worth fetching again.
bool PatchFromHotFolder(std::string_view name) try {
  const std::string path = HotPath(name);
  const std::optional<std::string> text = FileUtils::LoadFile(path);
  if (!text) {
    LogMissing(path);
    return false;
  }
  Patch(name, *text);
  LoggerHelper::Info("OverrideData by {0}", path);
  return true;
} catch (const std::exception& error) {
  LogFailure(error);
  return IsFaultOfTable(error);
}

Routine<> Logged(Routine<> steps) {
  try {
    co_await steps;
  } catch (const std::exception& error) {
    LogFailure(error);
  }
}
}  // namespace

ReloadXmlManager& ReloadXmlManager::GetInstance() { return Singleton<ReloadXmlManager>(); }

void ReloadXmlManager::ReloadFromLocal() {
  const std::string& looseFiles = SystemConfig::Instance().ResPath;
  if (looseFiles.empty()) return;  // else the folder would be one of the machine's own
  if (XMLManager::LoadXMLDataFromFolder(looseFiles + Paths::Instance().LocalFolder)) OnReloadFromLocal();
}

void ReloadXmlManager::CheckHotUpdate() { Start(HotUpdate()); }

void ReloadXmlManager::CheckHotUpdateForWeb() { Start(HotUpdateForWeb()); }

void ReloadXmlManager::DownloadHotUpdateInfoFromRemote(Action<> onDone) {
  DriverHost::Start(DownloadListThen(std::move(onDone)));
}

void ReloadXmlManager::DeleteOldFiles() {
  if (!remote) return;
  HotInfo kept;
  std::vector<std::string> oldPaths;
  for (const auto& [name, version] : curHotInfo) {
    const std::string* wanted = remote->files.Find(name);
    if (wanted && *wanted == version) {
      kept.Add(name, version);
    } else {
      oldPaths.push_back(HotPath(name));
    }
  }
  if (oldPaths.empty()) return;

  // The list goes first: wherever the update ends, it names no file that is gone or in another version.
  SaveBytes(HotPath(ListName()), WriteHotUpdateInfo(kept));
  curHotInfo = std::move(kept);
  for (const std::string& path : oldPaths) Files::Delete(path);
}

void ReloadXmlManager::SaveBytes(std::string_view path, std::string_view bytes) {
  FileUtils::SaveBytes(path, bytes);
}

void ReloadXmlManager::Start(Routine<> steps) {
  if (IsHotUpdating()) return;
  isStarting = true;
  try {
    update = DriverHost::Start(Logged(std::move(steps)));
  } catch (const std::exception& error) {
    LogFailure(error);
  }
  isStarting = false;
}

Routine<> ReloadXmlManager::HotUpdate() {
  Files::MakeFolders(HotFolder());
  LoadCurHotInfo();
  const bool hasArrived = co_await DownloadList();
  if (!hasArrived) co_return TellListeners();

  const std::string listBytes = remote->bytes;  // anybody may fetch another list meanwhile
  DeleteOldFiles();
  const HotInfo files = NewFiles();
  co_await DownloadNewFiles(files);
  ReloadDataFromDownload(files);
  TellListeners();
  SaveUpdateFilesSetting(listBytes);
  DeleteUnapplied(files);
}

Routine<> ReloadXmlManager::HotUpdateForWeb() {
  co_await DownloadList();
  if (remote) co_await DownloadNewFilesForWeb(NewFiles());
}

void ReloadXmlManager::LoadCurHotInfo() {
  if (const auto stored = FileUtils::LoadByteFile(HotPath(ListName()))) curHotInfo = ReadFitNames(*stored);
}

Routine<bool> ReloadXmlManager::DownloadList() {
  if (SystemConfig::Instance().RemoteHotUpdateUrl.empty()) co_return false;
  const std::string url = UrlOf(ListName());
  const std::optional<std::string> bytes = co_await Fetch(url);
  if (bytes) {
    remote = RemoteList{*bytes, ReadFitNames(*bytes)};
  } else {
    LoggerHelper::Error("DownloadHotUpdateInfoFromRemote Error:{0} 不存在！", url);
  }
  co_return bytes.has_value();
}

Routine<> ReloadXmlManager::DownloadListThen(Action<> onDone) {
  co_await DownloadList();
  onDone();
}

HotInfo ReloadXmlManager::NewFiles() const {
  HotInfo files;
  for (const auto& [name, version] : remote->files) {
    if (!curHotInfo.Contains(name)) files.Add(name, version);
  }
  return files;
}

void ReloadXmlManager::ReloadDataFromDownload(const HotInfo& files) {
  for (const auto& [name, version] : files) {
    if (PatchFromHotFolder(name)) curHotInfo.Add(name, version);
  }
}

void ReloadXmlManager::TellListeners() {
  if (!remote || remote->files.IsEmpty()) return;
  OnReloadFromLocal();
  ReloadXmlCallbacks::OnReload(curHotInfo);
}

void ReloadXmlManager::SaveUpdateFilesSetting(std::string_view listBytes) const {
  const HotInfo listed = ReadHotUpdateInfo(listBytes);
  const auto isApplied = [&](const std::string& name) { return curHotInfo.Contains(name); };
  const bool isWhole = std::ranges::all_of(std::views::keys(listed), isApplied);
  SaveBytes(HotPath(ListName()), isWhole ? std::string(listBytes) : WriteHotUpdateInfo(curHotInfo));
}

void ReloadXmlManager::DeleteUnapplied(const HotInfo& files) const {
  for (const std::string& name : std::views::keys(files)) {
    if (!curHotInfo.Contains(name)) Files::Delete(HotPath(name));  // no list names it, so nobody else would
  }
}
