#pragma once

#include <set>
#include <string>

#include "platform/core/singleton.h"

// What is special about loading some scenes, by their names.
struct SceneResource {
  static SceneResource& Instance() { return platform::Singleton<SceneResource>(); }

  std::set<std::string> SkipStaticBatchScenes;
  std::set<std::string> NoLowModelScenes;
};
