#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "platform/data/shared_bytes.h"
#include "platform/render/asset.h"
#include "platform/render/texture.h"

namespace platform {
// An object as its bundle has it.
struct StoredAsset {
  SharedBytes blob;
  std::string_view name;  // for the log
  // Gives a texture of the same bundle; null for another name.
  std::function<Ref<Texture>(std::string_view name)> findTexture;
};

// What a bundle can hold. A new kind is a row in asset_kinds.cpp.
struct AssetKind {
  // Raises for a name that no kind has.
  static const AssetKind& Named(std::string_view name);

  std::string_view name;                           // as stored
  Ref<Object> (*make)(const StoredAsset& stored);  // null for a scene, which is opened and never loaded
};

// Whatever a bundle holds: an asset, a template, or the transform of one. The first two need one.
std::string NameOf(Ref<Object> stored);
void Rename(Ref<Object> stored, std::string_view name);
// Ends a stored object as `DestroyNow` does for its class. A transform goes with its object.
void DestroyStored(Ref<Object> stored);
}  // namespace platform
