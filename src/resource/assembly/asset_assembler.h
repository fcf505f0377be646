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

// Content stores its objects without references to other assets, so that no bundle needs another. These put
// them back: meshes, materials, controllers, sprites. All that the tokens name must be loaded; what is not
// stays empty.
struct AssetAssembler {
  using Tokens = std::span<const std::string>;

  // They raise for a key without assembler, too few tokens and bad numbers. An object without the component
  // that is meant stays as it is.
  static void Parse(platform::SceneObject& object, std::string_view key, Tokens tokens);
  static void Parse(platform::SceneObject& object, const std::vector<AssetEntry>& entries);
};
