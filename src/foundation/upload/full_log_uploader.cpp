#include "foundation/upload/full_log_uploader.h"

#include <algorithm>
#include <ranges>

#include "foundation/files/file_utils.h"
#include "foundation/files/string_externsions.h"
#include "foundation/log/day_file.h"
#include "foundation/log/driver_logger.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "foundation/text/number_text.h"
#include "foundation/text/value_parsers.h"
#include "foundation/upload/log_uploader.h"
#include "platform/core/singleton.h"
#include "platform/core/waits.h"
#include "platform/data/utf8.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/net/web_request.h"

using namespace platform;
using namespace foundation;

namespace {
constexpr double PauseSeconds = 1;
constexpr size_t FragmentLength = 102'400;  // characters

std::string RecordPath() {
  return Folders::Instance().data + ConstString::Instance().RutimeResourceConfig + "/UploadLogRecord.txt";
}

std::string Framed(std::string_view text) {
  return fmt::format("{0:=>75}Start{0:=>75}\n{1}\n{0:=>76}End{0:=>76}", "", text);
}

struct Fragment {
  std::string_view text;
  bool isFull;  // else it is the last one, and may be empty
};

// From the beginning of `text`, which loses it.
Fragment TakeFragment(std::string_view& text) {
  const std::string_view before = text;
  size_t length = 0;
  for (; length < FragmentLength && !text.empty(); ++length) TakeCodePoint(text);
  return {before.substr(0, before.size() - text.size()), length == FragmentLength};
}
}  // namespace

FullLogUploader& FullLogUploader::GetInstance() { return Singleton<FullLogUploader>(); }

void FullLogUploader::CheckUpload() {
  if (!ReadSettings() || !upload.IsDone()) return;
  // The record on the disk is read only once. Later it may know less than the list, for the disk can be full.
  if (uploadedFiles.empty())
    uploadedFiles = CommonUtils::ParseList(FileUtils::LoadFile(RecordPath()).value_or(""));
  upload = DriverHost::Start(DoUpload());
}

// False if nothing of this account is wanted.
bool FullLogUploader::ReadSettings() {
  uploadLogUrl = SystemConfig::GetValueInCfg("FullLogUploadUrl");
  const std::string targets = SystemConfig::GetValueInCfg("FullLogUploadTargets");
  if (uploadLogUrl.empty() || std::ranges::count(CommonUtils::ParseList(targets), Account) == 0) return false;

  uploadCount =
      TryParseNumber<int32_t>(SystemConfig::GetValueInCfg("FullLogUploadCount")).value_or(uploadCount);
  LoggerHelper::Info("FullLogUploadCount: {0}", uploadCount);
  LoggerHelper::Info("FullLogUploadLogUrl: {0}", uploadLogUrl);
  LoggerHelper::Info("FullLogUploadTargets: {0}", targets);
  LoggerHelper::Info("Account: {0}", Account);
  return true;
}

// A file that fails comes again, and uses up one more of the starts.
Routine<> FullLogUploader::DoUpload() {
  while (!uploadLogUrl.empty() && startedCount < uploadCount) {
    std::optional<Log> log = FindNextLog();
    if (!log) co_return;
    ++startedCount;
    LoggerHelper::Info("DoUpload fileName: {0}", log->name);
    if (co_await DoUploadFile(log->name, std::move(log->text))) {
      LoggerHelper::Info("upload file: {0}", log->name);
      uploadedFiles.push_back(log->name);
      RunLogged("the record of uploaded logs",
                [&] { FileUtils::SaveText(RecordPath(), CommonUtils::PackList(uploadedFiles)); });
    } else {
      LoggerHelper::Error("upload file error: {0}", log->name);
    }
    co_await Seconds(PauseSeconds);
  }
}

// The names sort by their dates. A run that goes on after midnight still writes the files of the day before.
std::optional<FullLogUploader::Log> FullLogUploader::FindNextLog() const {
  const LogWriter& writer = LoggerHelper::GetLogWriter();
  if (writer.LogPath().empty()) return std::nullopt;
  const std::string today = StringExternsions::TrimSuffix(DayFile::PathOfToday("", ""));
  const std::vector<std::string> files = Files::List(writer.LogPath());
  for (const std::string& file : std::views::reverse(files)) {
    const std::string path = writer.LogPath() + '/' + file;
    const bool isOpen = path == writer.LogFilePath() || path == DriverLogger::LogFilePath();
    if (isOpen || file.find(today) != file.npos || Files::IsFolder(path)) continue;
    const std::string name = StringExternsions::TrimSuffix(file);
    if (std::ranges::count(uploadedFiles, name) != 0) continue;
    if (const std::string text = FileUtils::LoadFile(path).value_or(""); !text.empty())
      return Log{name, Framed(text)};
  }
  return std::nullopt;
}

Routine<bool> FullLogUploader::DoUploadFile(std::string fileName, std::string content) {
  std::string_view rest = content;
  for (int number = 0;; ++number) {
    const Fragment fragment = TakeFragment(rest);
    if (!co_await PostFragment(fileName, number, std::string(fragment.text))) co_return false;
    if (!fragment.isFull) co_return true;
  }
}

// Again and again, until it is there or the uploads are given up.
Routine<bool> FullLogUploader::PostFragment(std::string fileName, int number, std::string content) {
  while (needUploadLog) {
    const bool isPosted = co_await DoUploadLog(fileName, content);
    if (!isPosted) {
      LoggerHelper::Error("upload log error: {0} {1}", fileName, number);
      if (++errorCounter >= LogUploader::MostFailures) needUploadLog = false;
    }
    co_await Seconds(PauseSeconds);
    if (isPosted) co_return true;
  }
  co_return false;
}

Routine<bool> FullLogUploader::DoUploadLog(std::string fileName, std::string content) {
  co_await EndOfFrame();
  const std::shared_ptr<WebRequest> request = WebRequest::PostForm(uploadLogUrl, {{"BundleName", BundleName},
                                                                                  {"ServerId", ServerId},
                                                                                  {"Account", Account},
                                                                                  {"FileName", fileName},
                                                                                  {"Content", content}});
  co_return co_await Done(request) && request->GetError().empty();
}
