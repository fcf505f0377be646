#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "platform/core/routine_scheduler.h"
#include "platform/core/stoppable_job.h"

class VersionInfo;

// Brings the pictures of the loading screen up to the cfg's version, while start-up goes on. Main thread
// only.
class UpdateProgressBarBgMgr {
 public:
  explicit UpdateProgressBarBgMgr(std::shared_ptr<VersionInfo> localVersion);
  ~UpdateProgressBarBgMgr() { Stop(); }

  // The pictures go to "ProgressBar/" in this folder. Does nothing while an update runs, or without a newer
  // version.
  void Update(std::string_view runtimeResourceFolder);
  // Once it returns, nothing more is unpacked or recorded.
  void Stop();

 private:
  using Zip = std::shared_ptr<const std::string>;

  platform::Routine<> Replace(std::string folder);
  // Null once it has failed too often.
  platform::Routine<Zip> Download(std::string version);
  void Record(std::string_view version) const;

  const std::shared_ptr<VersionInfo> localVersion;
  platform::RoutineHandle update;
  std::optional<platform::StoppableJob> unpacking;
  int32_t downloadFailCounter = 0;  // in this run
};
