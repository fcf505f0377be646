#pragma once

#include <string_view>

#include "proto/records/asset_records.h"

// The manifest of a release, as JSON: "assetMemoryDict" gives each bundle its `MemoryWord`, of which the low
// 8 bits count, and "assetDependenceDict" each asset its bundles; those that the former lacks are left out.
// The record is ready for look-ups. Raises for any other text.
ReleaseAssetRecord ReadReleaseManifest(std::string_view json);
