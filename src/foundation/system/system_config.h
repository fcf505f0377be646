#pragma once

#include <atomic>
#include <string>
#include <string_view>

#include "platform/data/ordered_map.h"

// The switches and paths of this run. Start-up fills them on the main thread; after it any thread may read.
struct SystemConfig {
  static SystemConfig& Instance();

  // Empty for a key that the table lacks.
  static std::string GetValueInCfg(std::string_view key);

  platform::OrderedMap<std::string, std::string> CfgNodeData;  // the cfg table

  // The client leaves no files behind. Log lines ask this on any thread, at any time.
  std::atomic<bool> IsRunInMemory = false;
  // Content comes from the package, not from loose files.
  bool ReleaseMode = false;
  std::string ResPath;  // the folder of the loose files, with its closing '/'
};
