#include "config/xml/simple_log_helper.h"

#include <fmt/chrono.h>

#include "platform/core/clock.h"
#include "platform/core/engine_log.h"
#include "platform/files/file_error.h"
#include "platform/files/folders.h"

using namespace platform;

namespace {
std::string ShortDateAndTime() {
  const std::chrono::system_clock::time_point now(WallClock::LocalNow().time_since_epoch());
  return fmt::format("{:%Y-%m-%d %H:%M}", fmt::gmtime(now));
}
}  // namespace

void SimpleLogHelper::BeginSaveLog(std::string_view name) {
  curFileName = name;
  SurviveFailure([&] {
    file =
        File::OpenToWrite(fmt::format("{}/{}", Folders::Instance().working, FileName), File::Mode::Overwrite);
  });
  SaveLog(fmt::format("---------------【{}】 Begin{}", name, ShortDateAndTime()));
}

void SimpleLogHelper::Log(std::string_view content) { Report("Log", content, logRun); }

void SimpleLogHelper::LogError(std::string_view content) { Report("Error", content, errorRun); }

void SimpleLogHelper::SaveLog(std::string_view content) {
  if (file) SurviveFailure([&] { file->Write(fmt::format("{}\n", content)); });
}

void SimpleLogHelper::EndSaveLog() {
  SaveLog(fmt::format("----------------【{}】 End", curFileName));
  file.reset();
}

// A table is worth more than its log.
template <class Step> void SimpleLogHelper::SurviveFailure(const Step& step) try {
  step();
} catch (const FileError& error) {
  file.reset();
  EngineLog::Warning(error.what());
}

void SimpleLogHelper::Report(std::string_view kind, std::string_view content, Run& run) {
  const std::string line = fmt::format("【{} {}】{}", kind, curFileName, content);
  SaveLog(line);
  if (curFileName.empty()) return EngineLog::Info(line);

  if (run.name != curFileName) run = {.name = curFileName};
  const int64_t linesBefore = run.count++;
  if (linesBefore < ConsoleLimit) {
    EngineLog::Info(line);
  } else if (linesBefore == ConsoleLimit) {
    EngineLog::Info(fmt::format("【Log {}】错误超过{}条！ 在RivAzerara/xml2dll_log.txt查看全部报错",
                                curFileName, ConsoleLimit));
  }
}
