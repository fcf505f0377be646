#pragma once

#include <set>
#include <string>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// The action system's effects and models that wait for their next use.
class ACTObjectPool {
 public:
  static ACTObjectPool& Instance() { return platform::Singleton<ACTObjectPool>(); }

  void ClearPool() { throw platform::NotBuilt("ACTObjectPool.ClearPool"); }

  std::set<std::string> NotLoadResources;  // paths that are never loaded
};
