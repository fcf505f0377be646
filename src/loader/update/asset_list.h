#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "platform/data/ordered_map.h"

// The manifest of the resource files that the program ships.
struct AssetList {
  static constexpr int32_t EXTERNAL_MASK = 0x80;  // the file stays in the read-only folder

  // Raises for what is no manifest.
  static AssetList Parse(std::string_view json);

  platform::OrderedMap<std::string, int32_t> assetMemoryDict;  // flags by path below the resources folder
};
