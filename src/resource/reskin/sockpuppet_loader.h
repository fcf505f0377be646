#pragma once

#include <string>
#include <string_view>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"

// Maps names to those of a reskinned build.
class SockpuppetLoader {
 public:
  static SockpuppetLoader& Instance() { return platform::Singleton<SockpuppetLoader>(); }

  void Initialize(std::string_view /*nameMap*/) { throw platform::NotBuilt("SockpuppetLoader.Initialize"); }
  void SetSingleSprites(const platform::OrderedMap<std::string, std::string>& /*sprites*/) {
    throw platform::NotBuilt("SockpuppetLoader.SetSingleSprites");
  }

  bool Sockpuppet = false;  // names are mapped
};
