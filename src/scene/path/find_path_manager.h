#pragma once

#include <string_view>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// Where one can walk or fly in the scene, and how one gets there.
class FindPathManager {
 public:
  static FindPathManager& GetInstance() { return platform::Singleton<FindPathManager>(); }

  void LoadBlockMap(std::string_view /*sceneName*/) {
    throw platform::NotBuilt("FindPathManager.LoadBlockMap");
  }
};
