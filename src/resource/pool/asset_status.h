#pragma once

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/routine_scheduler.h"
#include "platform/data/ordered_map.h"

// Tells what is loaded, who is held and how busy the loader is. Bundles are named by their physical paths.
struct AssetStatus {
  using Paths = std::vector<std::string>;

  // From 0 to 1: how much of all bundles of these assets is loaded.
  static float GetLoadingProgress(const Paths& paths);
  static bool HasLoadingAsset();
  static bool IsNeedLoadingAsset();      // somebody waits for an answer
  static size_t GetLoadingAssetCount();  // how many bundles load now
  static int32_t GetLoadAssetCount();    // how many loads have begun
  // Ends when nobody waits any more, or after 10 seconds.
  static platform::RoutineHandle WaitForLoadingAsset();

  static bool ExistsInLocal(std::string_view physicalPath);  // the bundle needs no download
  static bool IsLoadedAsset(std::string_view physicalPath);
  static bool IsActiveObject(std::string_view key);
  static platform::OrderedMap<std::string, Paths> GetActiveAssetDict();  // the keys of each bundle

  static std::map<std::string, int32_t> GetAssetLoadedCountSet();  // how often each was loaded
  static std::map<std::string, int32_t> GetAssetReferenceCountDict();
  static void LogReference();
  // The bundles that the next deletion pass takes away.
  static std::set<std::string> GetAssetToDeletePhysicalPathSet();
};
