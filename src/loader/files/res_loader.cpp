/*
 * Loads texts and bytes from built-in resources and stored files at once, and from URLs by
 * routines. A download is described by a `Download` record: `Run` waits for the request, `take`
 * turns the answer into a result, and `tell` hands that to the callback. Those that write files go
 * through `StartFile`, which reduces the result to success or failure. `LoadWwwAndUnzip` chains
 * two of them, first the zip and then, if need be, the file itself.
 */
#include "loader/files/res_loader.h"

#include <algorithm>
#include <filesystem>
#include <functional>

#include "foundation/files/file_utils.h"
#include "foundation/files/string_externsions.h"
#include "foundation/http/bundle_content.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/const_string.h"
#include "foundation/text/resource_text.h"
#include "loader/download/download_progress.h"
#include "loader/package/pkg_file_utils.h"
#include "platform/core/waits.h"
#include "platform/data/zip_reader.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/net/url.h"
#include "platform/net/web_request.h"
#include "platform/scene/built_in.h"

using namespace platform;
using namespace foundation;

namespace {
struct Suffixes : Names<Suffixes> {
  const std::string Zip = Text(110029);
};

void LogBytesFailure(std::string_view url, const std::exception& error) {
  LoggerHelper::Error("文件加载:{0}[Fail],reason:{1}, \nStackTrace:{2}", url, error.what(), Describe(error));
}

void LogTextFailure(std::string_view url, const std::exception& error) {
  LoggerHelper::Error("文本文件:{0} Load [Fail],reason:{1}", url, Describe(error));
}

void LogFileFailure(std::string_view url, const std::exception& error) {
  LoggerHelper::Error("导出文件:{0}[Fail],message:{1}", url, error.what());
  LoggerHelper::Error("导出文件:{0}[Fail],reseaon:{1}", url, Describe(error));
}

// The default `Result` tells of a failure.
template <class Result> struct Download {
  std::string url;
  bool showProgress;
  // Runs once the request is over and may throw; `tell` then still runs, with the default
  // `Result`.
  std::function<Result(WebRequest&)> take;
  std::function<void(const Result&)> tell;
  void (*logFailure)(std::string_view url, const std::exception&);
};

// The record is taken by value so that it lives in the routine's frame. A reference would dangle
// after the first wait, as `Start` has returned by then.
template <class Result> Routine<> Run(Download<Result> download) {
  const std::shared_ptr<WebRequest> request = WebRequest::Get(download.url);
  const Ref<DownloadProgress> display = download.showProgress ? DownloadProgress::instance() : nullptr;
  if (display) display->Show(download.url, 0, request);
  const bool isDone = co_await Done(request);
  // Closed before `tell`, because a callback may start the next download with progress, as
  // `LoadWwwAndUnzip` does. Closing later would end the display of that one.
  if (display) display->Close();
  // If the wait reports false, the routine ends here, and neither `take` nor `tell` runs.
  if (!isDone) co_return;

  // Guards one step at a time. With a single guard around both, an exception in `take` would skip
  // `tell`, and the caller would wait for an answer in vain.
  const auto logged = [&](auto step) {
    try {
      step();
    } catch (const std::exception& error) {
      download.logFailure(download.url, error);
    }
  };
  // Stays false for files and none for contents if `take` throws before it returns a value.
  Result result{};
  logged([&] { result = download.take(*request); });
  logged([&] { download.tell(result); });
}

template <class Result> void Start(Download<Result> download) { DriverHost::Start(Run(std::move(download))); }

using Content = std::optional<std::string>;
using Store = std::function<void(WebRequest&)>;

// Success means that the request had no error and `store` returned. An exception of `store` is
// logged by `Run` and leaves the result false.
void StartFile(std::string_view url, Store store, std::function<void(bool)> tell, bool showProgress) {
  const auto take = [store](WebRequest& request) {
    if (!request.GetError().empty()) {
      LoggerHelper::Error("文件:{0}[not found]", request.GetUrl());
      return false;
    }
    store(request);
    return true;
  };
  Start<bool>({std::string(url), showProgress, take, tell, LogFileFailure});
}

// On the Windows player the runtime folder is the read-only one, so a shipped file may be its own target.
bool IsOwnSource(std::string_view url, std::string_view path) {
  // Gives a path only for a URL that names a local file; for others the answer is false.
  const std::optional<std::string> source = ToLocalPath(url);
  // With an error code, `equivalent` returns false for a missing file instead of throwing. It
  // compares the files and not the spelling, so two different paths to one file count as equal.
  std::error_code missing;
  return source && std::filesystem::equivalent(*source, path, missing);
}

void SaveAnswer(const WebRequest& request, std::string_view path) {
  // Writing is left out if the file would be written over itself: it holds these bytes already.
  if (!IsOwnSource(request.GetUrl(), path)) FileUtils::SaveBytes(path, request.GetBytes());
}

void CheckHolds(std::string_view zip, std::string_view name) {
  const auto isIt = [&](const ZipEntry& entry) {
    // Normalizing makes "./a.txt" equal to "a.txt". An entry "sub/a.txt" doesn't count, as it
    // wouldn't be unpacked to the target's place.
    return std::filesystem::path(entry.name).lexically_normal() == name;
  };
  if (std::ranges::none_of(ZipReader(zip).Entries(), isIt)) throw Error("the zip lacks {}", name);
}

// A copy that stays behind does no harm: it is never unpacked again.
void DeleteLocalZip(std::string_view zipUrl, std::string_view zipPath) try {
  // A zip that is itself the source must stay, or the next request would find nothing to load.
  if (!IsOwnSource(zipUrl, zipPath)) Files::Delete(zipPath);
} catch (const Error& error) {
  LoggerHelper::Except(error);
}
}  // namespace

std::string ResLoader::LoadStringFromSystem(std::string_view fileName) {
  const std::string folder = Folders::Instance().data + ConstString::Instance().RutimeResourceConfig;
  std::optional<std::string> stored = FileUtils::LoadFile(folder + std::string(fileName));
  // An empty stored file still counts as found; the built-in text is used only if `LoadFile` gives
  // none.
  return stored ? *std::move(stored) : LoadStringFromResource(StringExternsions::TrimSuffix(fileName));
}

std::optional<std::string> ResLoader::LoadByteFromSystem(std::string_view path) {
  return FileUtils::LoadByteFile(path);
}

std::string ResLoader::LoadStringFromResource(std::string_view name) {
  return foundation::LoadStringFromResource<LoggerHelper>(name);
}

std::optional<std::string> ResLoader::LoadByteFromResource(std::string_view name) {
  return BuiltIn::Text(name);
}

std::optional<std::istringstream> ResLoader::LoadStreamFromResource(std::string_view name) {
  std::optional<std::string> bytes = LoadByteFromResource(name);
  if (!bytes) return std::nullopt;
  return std::istringstream(*std::move(bytes));
}

void ResLoader::LoadWwwBytes(std::string_view url, bool isAssetBundle, ContentAction callback,
                             bool showProgress) {
  // No request is started, and the callback runs before this method returns.
  if (url.empty()) return callback(url, std::nullopt);
  const auto take = [=](WebRequest& request) -> Content {
    if (!request.GetError().empty()) return std::nullopt;
    return isAssetBundle ? TakeMainBytes(request.GetBundle()) : request.GetBytes();
  };
  // The bound copy of the URL lives as long as the routine, so the callback gets the address as
  // the caller wrote it even if the caller's string is gone.
  Start<Content>(
      {std::string(url), showProgress, take, std::bind_front(callback, std::string(url)), LogBytesFailure});
}

void ResLoader::LoadWwwText(std::string_view url, bool isAssetBundle, ContentAction callback,
                            bool showProgress) {
  // `GetError` isn't asked here, unlike in `LoadWwwBytes`. No value comes out only if reading the
  // answer throws.
  const auto take = [=](WebRequest& request) {
    return isAssetBundle ? TakeMainText(request.GetBundle()) : std::string(request.GetText());
  };
  Start<Content>(
      {std::string(url), showProgress, take, std::bind_front(callback, std::string(url)), LogTextFailure});
}

void ResLoader::LoadWwwBytes(std::string_view url, std::string_view targetPath, DoneAction callback,
                             bool showProgress) {
  // The path is copied because the lambda runs after this call, when the caller's view may have
  // ended.
  const auto store = [path = std::string(targetPath)](WebRequest& request) { SaveAnswer(request, path); };
  StartFile(url, store, callback, showProgress);
}

void ResLoader::ExportGameLoaderBytes(std::string_view url, std::string_view targetPath, DoneAction callback,
                                      bool showProgress) {
  const auto store = [path = std::string(targetPath)](WebRequest& request) {
    // The main bytes are taken from the bundle before `SaveBytes` starts, so a bundle that can't
    // be read leaves the target untouched.
    FileUtils::SaveBytes(path, TakeMainBytes(request.GetBundle()));
  };
  StartFile(url, store, callback, showProgress);
}

std::string ResLoader::ZipOf(std::string_view file) { return std::string(file) + Suffixes::Instance().Zip; }

void ResLoader::LoadWwwAndUnzip(std::string_view url, std::string_view targetPath, DoneAction callback,
                                bool showProgress) {
  const std::string zipUrl = ZipOf(url);
  const std::string zipPath = ZipOf(targetPath);
  // Removes what an earlier run left behind, so that a zip found later in `goOn` isn't an old
  // copy.
  DeleteLocalZip(zipUrl, zipPath);

  const auto unpack = [=, name = StringExternsions::FileName(targetPath)](WebRequest& request) {
    // Checked before anything is written: a zip without the target throws here, the disk stays as
    // it was, and `goOn` gets false.
    CheckHolds(request.GetBytes(), name);
    SaveAnswer(request, zipPath);
    // Unpacking reads the zip from the disk, so it has to follow the saving. The folder is also
    // the target's, as the zip's path is the target's with a suffix.
    PkgFileUtils::DecompressToDirectory(FileUtils::GetDirectoryName(zipPath), zipPath, nullptr, true);
  };
  // Runs as the `tell` of the zip's download, long after the outer call, and so owns copies of
  // both strings.
  const auto goOn = [=, url = std::string(url), targetPath = std::string(targetPath)](bool isUnpacked) {
    // Must come before the check for a zip below. A downloaded copy is gone by then, and a zip
    // that still exists is normally one that was its own source.
    DeleteLocalZip(zipUrl, zipPath);
    if (isUnpacked) return callback(true);
    // Beside its zip, a file that is its own source is only what an earlier run has unpacked.
    if (IsOwnSource(url, targetPath) && Files::Exists(zipPath)) return callback(false);
    // The callback is handed on and not called here, so it still hears of one result, that of the
    // second download.
    LoadWwwBytes(url, targetPath, callback, showProgress);
  };
  StartFile(zipUrl, unpack, goOn, showProgress);
}
