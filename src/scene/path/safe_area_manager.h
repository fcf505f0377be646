#pragma once

#include <string_view>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// The places of the scene where nobody is a target.
class SafeAreaManager {
 public:
  static SafeAreaManager& GetInstance() { return platform::Singleton<SafeAreaManager>(); }

  void LoadSafeAreaMap(std::string_view /*sceneName*/) {
    throw platform::NotBuilt("SafeAreaManager.LoadSafeAreaMap");
  }
};
