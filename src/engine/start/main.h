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
  // Null until the loader has made it.
  static platform::Ref<Main> Instance();

  // `callback` runs when the assets are there. The first kind stays in memory for good.
  static void PreloadNeededResources(const platform::Action<>& callback);
  static void PreloadNeededResourcesEx(const platform::Action<>& callback);
  static void PreloadLoginResources(const platform::Action<>& callback);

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

  platform::Stopwatch begineTime;
  std::optional<LogWriter> pathLog;
};
