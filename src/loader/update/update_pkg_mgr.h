#pragma once

#include <cstddef>
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "loader/update/before_download.h"
#include "loader/update/pkg_info.h"
#include "platform/core/routine_scheduler.h"
#include "platform/core/stoppable_job.h"

class VersionInfo;

// Patches the package up to the cfg's resource version. The patches go into a copy, which takes the package's
// place once all are in, and only then the record rises. Main thread only.
class UpdatePkgMgr {
 public:
  UpdatePkgMgr(std::shared_ptr<VersionInfo> localVersion, loader::BeforeDownload checkNetwork);
  ~UpdatePkgMgr() { Stop(); }
  UpdatePkgMgr(const UpdatePkgMgr&) = delete;
  UpdatePkgMgr& operator=(const UpdatePkgMgr&) = delete;

  // `callback` gets true once nothing is left to install, which may be inside the call. False follows a box
  // that quits. While an update runs, another call changes nothing.
  void Update(platform::Action<bool /*ok*/> callback);
  // No callback runs. From then on nothing is unpacked, switched in or recorded.
  void Stop();

 private:
  platform::Routine<> Run(platform::Action<bool> callback);
  platform::Routine<> FetchList();
  platform::Routine<std::string> TryToFetchList();
  platform::Routine<bool> Install();
  platform::Routine<> Fetch(size_t step);
  platform::Routine<> Unpack(size_t step);
  void Record(const std::string& version);
  void GiveUp(const PkgInfo& patch, const std::exception& error);
  int64_t CountBytes() const;

  const std::shared_ptr<VersionInfo> localVersion;
  const loader::BeforeDownload checkNetwork;
  std::vector<PkgInfo> loadList;
  std::optional<platform::StoppableJob> work;
  platform::RoutineHandle update;
};
