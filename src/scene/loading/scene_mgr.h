#pragma once

#include "platform/core/delegate.h"
#include "platform/core/not_built.h"
#include "platform/core/singleton.h"
#include "scene/loading/load_scene_setting.h"

// Changes the scene in which the player stands.
class SceneMgr {
 public:
  static SceneMgr& Instance() { return platform::Singleton<SceneMgr>(); }

  // Over several frames. `loaded` runs once the scene stands.
  void LoadScene(const SceneSetting& /*loadSceneSetting*/, const platform::Action<>& /*loaded*/) {
    throw platform::NotBuilt("SceneMgr.LoadScene");
  }
  // Only its assets, and only on a device with enough memory. `loaded` always runs.
  void PreloadScene(const SceneSetting& /*loadSceneSetting*/, const platform::Action<>& /*loaded*/) {
    throw platform::NotBuilt("SceneMgr.PreloadScene");
  }
};
