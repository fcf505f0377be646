#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "config/xml/log_helper.h"
#include "platform/files/file.h"

// Keeps all lines of the last decode in a file of the working folder. The console gets only so many in a row
// about one table. A file that cannot be opened or written costs a warning, and the rest of its lines.
class SimpleLogHelper final : public ILogHelper {
 public:
  static constexpr std::string_view FileName = "XMLDataDecoderLog.txt";
  static constexpr int ConsoleLimit = 10'000;  // for each of the two kinds of line

  void BeginSaveLog(std::string_view name) override;
  void Log(std::string_view content) override;
  void LogError(std::string_view content) override;
  // Writes to the file alone, if it is open.
  void SaveLog(std::string_view content);
  void EndSaveLog() override;

 private:
  // The latest lines of one kind that were all about the same table. It outlasts the decode.
  struct Run {
    std::string name;
    int64_t count = 0;
  };

  void Report(std::string_view kind, std::string_view content, Run& run);
  template <class Step> void SurviveFailure(const Step& step);

  std::optional<platform::File> file;
  std::string curFileName;
  Run logRun;
  Run errorRun;
};
