#pragma once

#include "config/reload/hot_list.h"

// Tells those who care about certain table files that a hot update has run.
class ReloadXmlCallbacks {
 public:
  // Runs the callbacks of these files, each once, even if several of the files share it.
  static void OnReload(const config::HotInfo& files);
};
