#pragma once

#include <vector>

#include "platform/core/not_built.h"
#include "resource/assembly/asset_bridge.h"

// Puts referenced assets back on their objects.
struct AssetAssembler {
  template <class Entry>
  static void Parse(platform::SceneObject& /*object*/, const std::vector<Entry>& /*entries*/) {
    throw platform::NotBuilt("AssetAssembler.Parse");
  }
};
