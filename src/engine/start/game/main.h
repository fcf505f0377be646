#pragma once

#include <optional>
#include <string_view>

#include "foundation/log/log_writer.h"
#include "platform/core/clock.h"
#include "platform/core/delegate.h"
#include "platform/core/object.h"

// The game client. Making it runs the rest of start-up: services and switches, the first assets, then the
// main script, which leads from then on. The loader makes it once the world stands, and keeps it to the end.
class Main final : public platform::Object {
 public:
  Main();

  // For the scripts: loads what the first screens need, and keeps it for good.
  static void PreloadNeededResourcesEx();

  // Ends the log of asset paths.
  void Destroy();

 private:
  void InitBaseLibs(const platform::Action<>& next);
  void OnBaseLibsLoaded();
  void InitServices();

  void Start();
  void OnPreloaded();
  void OnVideoEnded();
  void StartScripts();

  void OpenPathLog();
  void LogPath(std::string_view path) { pathLog->WriteLog(path); }

  platform::Stopwatch stepTime;
  std::optional<LogWriter> pathLog;
};
