#pragma once

#include <string_view>

#include "platform/data/shared_bytes.h"
#include "platform/render/asset.h"

namespace platform {
// What a bundle can hold. A new kind is a row in asset_kinds.cpp, and an `Add…` of `BundleWriter`.
struct AssetKind {
  // Raises for a name that no kind has.
  static const AssetKind& Named(std::string_view name);

  std::string_view name;                 // as stored
  Ref<Asset> (*make)(SharedBytes blob);  // null if the blob is damaged
};
}  // namespace platform
