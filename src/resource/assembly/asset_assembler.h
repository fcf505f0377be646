#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace platform {
class SceneObject;
}

// An asset that a stored object refers to: which assembler puts it back, and by what tokens it finds it.
struct AssetEntry {
  std::string asset;
  std::vector<std::string> tokens;
};

// Puts back the references of a stored object to meshes, materials, controllers and sprites: content stores
// its objects without them, so that no bundle needs another. All that the tokens name must be loaded; what is
// not stays empty.
struct AssetAssembler {
  using Tokens = std::span<const std::string>;

  // Raises for a key without assembler, too few tokens and bad numbers. An object without the component that
  // is meant stays as it is.
  static void Parse(platform::SceneObject& object, std::string_view key, Tokens tokens);
  static void Parse(platform::SceneObject& object, const std::vector<AssetEntry>& entries);
};
