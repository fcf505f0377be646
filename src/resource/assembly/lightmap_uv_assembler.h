#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

#include "foundation/text/a10001.h"
#include "platform/data/ordered_map.h"

// Gives restored renderers and terrains their place in the light maps.
struct LightmapUVAssembler {
  static constexpr size_t TokenCount = 6;

  static LightmapUVAssembler& Instance() { return platform::Singleton<LightmapUVAssembler>(); }

  platform::OrderedMap<std::string, int32_t> LightmapIndex;  // by the lightmap's name
};

// What content calls that which is lit.
struct LightmapTypes : foundation::Names<LightmapTypes> {
  const std::string TypeRender = Text(11217);
  const std::string TypeTerrain = Text(11218);
};
