#include "foundation/log/log_writer.h"

#include <fmt/core.h>

#include <algorithm>
#include <vector>

#include "foundation/log/log_file.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/const_string.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"

using namespace platform;

namespace {
constexpr std::string_view GamePrefix = "log_";
constexpr std::string_view DriverPrefix = "driver_";
constexpr size_t MaxFiles = 100;
constexpr size_t KeptFilesOfAKind = 50;

// The names sort by their dates, so the oldest come first.
void DeleteOldFiles(const std::string& folder) {
  std::vector<std::string> names = Files::List(folder);
  std::erase_if(names, [&](const std::string& name) { return Files::IsFolder(folder + '/' + name); });
  if (names.size() <= MaxFiles) return;

  for (const std::string_view prefix : {DriverPrefix, GamePrefix}) {
    const auto ofKind = std::ranges::stable_partition(
        names, [&](const auto& name) { return name.find(prefix) == name.npos; });
    for (size_t i = 0; i + KeptFilesOfAKind < ofKind.size(); ++i) Files::Delete(folder + '/' + ofKind[i]);
    names.erase(ofKind.begin(), ofKind.end());
  }
}

void ReportFailureOf(const auto& step) {
  try {
    step();
  } catch (const FileError& error) {
    EngineLog::Error(error.what());
  }
}

std::optional<LogKind> EchoKind(LogLevel level) {
  using enum LogLevel;
  if (level == DEBUG || level == INFO) return LogKind::Info;
  if (level == WARNING) return LogKind::Warning;
  if (level == ERROR || level == EXCEPT || level == CRITICAL) return LogKind::Error;
  return std::nullopt;
}
}  // namespace

LogWriter::Options LogWriter::Options::OfGame(std::string_view folder) {
  return {.folder =
              fmt::format("{}{}{}", Folders::Instance().data, ConstString::Instance().RutimeResource, folder),
          .filePrefix = GamePrefix,
          .obeysSwitches = true,
          .trimsFolder = true,
          .offer = OfferGameLine};
}

// The driver's log is written while the text table is loaded, and so takes no name from there.
LogWriter::Options LogWriter::Options::OfDriver() {
  return {.folder = Folders::Instance().data + "/RuntimeResource/log",
          .filePrefix = DriverPrefix,
          .obeysSwitches = false,
          .trimsFolder = false,
          .offer = OfferDriverLine};
}

LogWriter::LogWriter(const Options& options) : obeysSwitches(options.obeysSwitches), offer(options.offer) {
  if (obeysSwitches && (SystemConfig::Instance().IsRunInMemory || SystemConfig::IsOnInCfg("date"))) {
    return;
  }
  if (Folders::Instance().data.empty()) {  // there is no client, so only the echo is left
    file = std::make_shared<foundation::LogFile>(std::nullopt);
    return;
  }
  logPath = options.folder;
  logFilePath = foundation::DayFile::PathOfToday(logPath, options.filePrefix);

  if (options.trimsFolder) ReportFailureOf([&] { DeleteOldFiles(logPath); });
  std::optional<foundation::DayFile> opened;
  ReportFailureOf([&] { opened.emplace(logFilePath); });
  file = std::make_shared<foundation::LogFile>(std::move(opened));
}

void LogWriter::WriteLog(std::string_view msg, LogLevel level, bool writeEditorLog, Source srcMsg) const {
  if (IsSwitchedOff()) return;
  foundation::LogFile::Line line{std::string(msg), writeEditorLog ? EchoKind(level) : std::nullopt};
  if (EnginePropUtils::Instance().Platform == RuntimePlatform::IPhone) {
    file->WriteNow(line);
  } else {
    file->WriteSoon(std::move(line));
  }
  try {
    offer(msg, srcMsg, level);
  } catch (...) {
    EngineLog::ListenerFailed("the error upload");
  }
}

bool LogWriter::Repeats(const foundation::LineOrigin& origin) const {
  return origin.echoedBy && origin.echoedBy == file.get();
}

void LogWriter::WriteWaiting() const {
  if (file) file->WriteWaiting();
}

void LogWriter::Release() const {
  if (!IsSwitchedOff()) file->Close();
}

bool LogWriter::IsSwitchedOff() const {
  return !file || (obeysSwitches && SystemConfig::Instance().IsRunInMemory);
}
