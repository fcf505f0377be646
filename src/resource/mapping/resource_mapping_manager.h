#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "resource/mapping/resource_download_manager.h"
#include "resource/mapping/waiting_load_resource_ui_manager.h"

// A small package ships without what players need only from some level on. Here is all that the game knows of
// that: which assets stand in until a pack is there, whether a level is ready, and how far its packs are. In
// a whole package every path stays as it is, and every level is ready.
class ResourceMappingManager final : public platform::Object {
 public:
  using Paths = std::vector<std::string>;

  static ResourceMappingManager& GetInstance() { return platform::Singleton<ResourceMappingManager>(); }

  // Start-up calls these two. In a small package the first fetches the lists, and then the packs begin to
  // come.
  void Init();
  void LoadUI();
  // Ends the downloads for good.
  void StopDownloadPackage() { downloadManager.StopDownloadPackage(); }

  // The path itself, or that of a substitute while its pack is missing.
  static std::string GetResMapping(std::string_view resourceName);
  // If one of the packs is missing, all that have a substitute are replaced.
  static Paths GetResMappings(const Paths& resourcesName);
  // Whether that asset has neither its pack nor a substitute.
  static bool IsMissing(std::string_view resourceName);
  // The substitute, even if the pack is there.
  std::string GetReplaceRes(std::string_view resourceName) const;

  // Whether the packs of that level are there, which the player has now. Until their list has come, nothing
  // counts as missing.
  bool IsLevelReady(int32_t level);
  void CheckPreDownload(int32_t level) { downloadManager.CheckPreDownload(level); }
  // Pulls what that level lacks before all else, and gives its size in whole megabytes. From now on the
  // progress is that of these packs.
  int32_t GetNecessaryResources(int32_t level);
  void DownloadNecessaryResources();

  void ShowLoading() const { uiManager.ShowUI(); }
  void HideLoading() const { uiManager.HideUI(); }

  // For the waiting screen. The progress runs from 0 to 1; at the end it hears whether the level lacks
  // nothing any more.
  platform::Action<std::string_view /*packageName*/> ActionPackageBegin;
  platform::Action<std::string_view /*packageName*/, float /*progress*/> ActionPackageProgress;
  platform::Action<bool> ActionAllPackageFinish;

  bool InitSuccess() const { return initSuccess; }
  int64_t DownloadTotalCounter() const { return downloadTotalCounter; }      // bytes
  int64_t DownloadCurrentCounter() const { return downloadCurrentCounter; }  // of those that are there
  // The pack that began last, or an empty text.
  const std::string& GetCurrentDownloadPackageName() const { return currentPackageName; }

 private:
  using Packs = ResourceDownloadManager::Packs;

  platform::Routine<> InitAsync();
  // These give false after a failure, which the log tells.
  platform::Routine<bool> LoadLists();
  platform::Routine<bool> LoadCfg();
  platform::Routine<bool> LoadPackages();
  platform::Routine<bool> LoadMappings();
  // The rows of the list that this key of the packs' cfg names. Raises if they can't be had.
  template <class Row> platform::Routine<std::vector<Row>> LoadList(std::string key) const;

  void HandlePackageBegin(const AddtiveResourceData& pack);
  void HandlePackageProgress(const AddtiveResourceData& pack, float progress);
  void HandlePackageFinish(const AddtiveResourceData& pack);

  bool IsReplaced(const ResourceMappingData& mapping) const {
    return !downloadManager.IsPackageDownloaded(mapping.PackageName);
  }

  ResourceDownloadManager downloadManager;
  WaitingLoadResourceUIManager uiManager;
  platform::OrderedMap<std::string, ResourceMappingData> allResourceMappingDic;  // empty in a whole package
  bool initSuccess = false;

  // The packs for which the player waits.
  int32_t currentPlayerLevel = 1;
  Packs downloadList;  // those that are still to come
  int64_t downloadTotalCounter = 0;
  int64_t downloadCurrentCounter = 0;
  std::string currentPackageName;
};
