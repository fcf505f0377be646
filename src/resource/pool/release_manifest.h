#pragma once

#include <string_view>

#include "proto/records/asset_records.h"

ReleaseAssetRecord ReadReleaseManifest(std::string_view json);
