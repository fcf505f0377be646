#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/system/system_config.h"
#include "foundation/time/timer_heap.h"
#include "platform/core/routine_scheduler.h"
#include "platform/core/stoppable_job.h"
#include "resource/mapping/small_package_records.h"

// Brings the packs of a small package while the player plays: first those that somebody has pulled, then the
// others in the order of their list, and none that he needs only much later. A pack that is there is
// recorded, and not fetched again after a restart. What goes wrong is tried again and again.
class ResourceDownloadManager final : public platform::Object {
 public:
  using Pack = std::shared_ptr<AddtiveResourceData>;
  using Packs = std::vector<Pack>;

  // Reads the cfg of the packs, a chain of files. False if it could not be had whole.
  platform::Routine<bool> LoadCfgInfo(std::string cfgUrl);
  // Empty for a key that it lacks.
  std::string GetValueInReplaceResource(std::string_view key) const;
  // Takes the settings of the cfg, and the record of former runs. Raises if that cannot be read.
  void Init();
  // The packs, those for lower levels first. Until they are known, none comes.
  void SetAllAddtiveResourceList(const std::vector<AddtiveResourceData>& list);
  bool KnowsPacks() const { return allPacks.has_value(); }

  // Goes on with the next pack, unless one is under way.
  void DownloadPackage();
  // Ends all that for good, and returns when nothing more is unpacked or recorded.
  void StopDownloadPackage();

  // Once all packs are there, each and every one counts as downloaded.
  bool IsPackageDownloaded(std::string_view packageName) const;
  bool IsLevelDownloaded(int32_t level) const;
  bool DownloadIsAllDone() const { return isAllDone; }

  // The player has that level now, which decides how far the downloads go.
  void CheckPreDownload(int32_t level);
  // Those that he needs at that level, and lacks.
  Packs GetAllNecessaryResources(int32_t level) const;
  // They come next, in this order.
  void JumpDownloadQueue(const Packs& packs);

  // What becomes of the packs, in order, and never inside the call that starts a download. The progress runs
  // from 0 to 1. A pack that was pulled finishes twice.
  platform::Action<const AddtiveResourceData&> HandlePackageBegin;
  platform::Action<const AddtiveResourceData&, float> HandlePackageProgress;
  platform::Action<const AddtiveResourceData&> HandlePackageFinish;

 private:
  void ReadLevelThreshold();
  void LoadDownloadedFiles();
  void SaveDownloadedFile() const;

  platform::Routine<> Download();
  // Both give the seconds to wait after a failure, which is logged, and else 0.
  platform::Routine<double> Bring(Pack pack);
  platform::Routine<double> Fetch(Pack pack, std::string path);
  void Record(AddtiveResourceData& pack);
  // The head of the queues. Null if both are empty.
  Pack TakeNext();
  void AllDownloadFinished();

  // No pack above this level comes now.
  int32_t GetNextLevelThreshold() const;

  foundation::CfgTable cfgInfo;
  std::vector<int32_t> LevelThreshold{0, 30, 60, 70, 110, 100000};
  int32_t playerLevel = 0;
  bool forceDownloadNotNecessary = false;  // packs that nobody must have come, and count, like the others
  bool testNotDownloadSP = false;  // for tests of the operator: nothing comes, and all levels are ready
  bool checkSPMd5 = false;         // a pack comes again if the list names a new digest

  std::optional<platform::OrderedMap<std::string, Pack>> allPacks;  // by name; none until their list is there
  std::deque<Pack> normalQueue, highQueue;
  platform::OrderedMap<std::string, std::string> downloadedPackages;  // the digest of each
  bool isAllDone = false;

  platform::RoutineHandle download;
  std::optional<platform::StoppableJob> unpacking;
  bool isStopDownload = false;
  uint32_t safeCheckDownloadTimer = TimerHeap::INVALID_ID;
};
