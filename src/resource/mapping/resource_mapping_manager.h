#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// Knows which packs of a small package are still to be downloaded during the game. So far every package is
// whole.
class ResourceMappingManager {
 public:
  static ResourceMappingManager& GetInstance() { return platform::Singleton<ResourceMappingManager>(); }

  void Init() { throw platform::NotBuilt("ResourceMappingManager.Init"); }
  void LoadUI() { throw platform::NotBuilt("ResourceMappingManager.LoadUI"); }
  void StopDownloadPackage() { throw platform::NotBuilt("ResourceMappingManager.StopDownloadPackage"); }

  // The path itself, or that of a substitute while its pack is missing.
  static std::string GetResMapping(std::string_view resourceName) { return std::string(resourceName); }
  static std::vector<std::string> GetResMappings(const std::vector<std::string>& resourcesName) {
    return resourcesName;
  }
};
