#pragma once

#include <string>
#include <string_view>

#include "platform/core/object.h"

// Action data names its assets by their paths in the project. Those of models, materials and effects begin
// with "Assets/Resources/".
namespace proto {
// The place for a loaded asset, beside its path. It doesn't travel, and is empty after a read.
using AssetRef = platform::Ref<platform::Object>;

// The path by which the client loads the asset. It drops as many characters as that beginning has, whatever
// they are; of a shorter path nothing is left.
std::string DropResourcesPrefix(std::string_view path);
}  // namespace proto
