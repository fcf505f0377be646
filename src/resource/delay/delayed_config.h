#pragma once

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// Whether textures and meshes may come later than their objects.
class DelayedConfig {
 public:
  static DelayedConfig& Instance() { return platform::Singleton<DelayedConfig>(); }

  void InitConfig() { throw platform::NotBuilt("DelayedConfig.InitConfig"); }
  bool CanDelayLoading() const { return false; }
  void SetCanDelayLoading(bool isOn) {
    if (isOn) throw platform::NotBuilt("DelayedConfig.CanDelayLoading");
  }
};
