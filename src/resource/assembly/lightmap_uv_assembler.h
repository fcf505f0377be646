#pragma once

#include <cstdint>
#include <string>

#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"

// Gives restored renderers their lightmap.
struct LightmapUVAssembler {
  static LightmapUVAssembler& Instance() { return platform::Singleton<LightmapUVAssembler>(); }

  platform::OrderedMap<std::string, int32_t> LightmapIndex;  // by the lightmap's name
};
