#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/a10001.h"

namespace platform {
class SceneObject;
}

// An asset that a stored object refers to: which assembler puts it back, and by what tokens it finds it.
struct AssetEntry {
  std::string asset;
  std::vector<std::string> tokens;
};

// What content calls the entries of a stored object.
struct AssetKeys : foundation::Names<AssetKeys> {
  const std::string AnimatorController = Text(11203), Animation = Text(11204), MeshFilter = Text(11205);
  const std::string MeshCollider = Text(11206), Renderer = Text(11207), SkinnedMeshRenderer = Text(11208);
  const std::string ParticleSystemRenderer = Text(11209), Terrain = Text(11210), Selectable = Text(11211);
  const std::string LightmapUV = Text(11213);
};

// Puts back the references of a stored object to meshes, materials, controllers and sprites: content stores
// its objects without them, so that no bundle needs another. All that the tokens name must be loaded; what is
// not stays empty.
struct AssetAssembler {
  using Tokens = std::span<const std::string>;

  // Both raise for a key without assembler, too few tokens and bad numbers. An object without the component
  // that is meant stays as it is. What may come late on a marked object is left to a component of late
  // loading.
  static void Parse(platform::SceneObject& object, std::string_view key, Tokens tokens);
  static void Parse(platform::SceneObject& object, const std::vector<AssetEntry>& entries);

  // The same, but now in any case.
  static void Assemble(platform::SceneObject& object, std::string_view key, Tokens tokens);
};
