#pragma once

#include <string>
#include <string_view>

#include "platform/data/shared_bytes.h"
#include "platform/render/asset.h"

namespace platform {
// What a bundle can hold. A new kind is a row in asset_kinds.cpp.
struct AssetKind {
  // Raises for a name that no kind has.
  static const AssetKind& Named(std::string_view name);

  std::string_view name;  // as stored
  // Null for a scene, which is opened and never loaded. `name` is for the log.
  Ref<Object> (*make)(SharedBytes blob, std::string_view name);
};

// Whatever a bundle holds: an asset, a template, or the transform of one. The first two need one.
std::string NameOf(Ref<Object> stored);
void Rename(Ref<Object> stored, std::string_view name);
// Ends a stored object as `DestroyNow` does for its class. A transform goes with its object.
void DestroyStored(Ref<Object> stored);
}  // namespace platform
