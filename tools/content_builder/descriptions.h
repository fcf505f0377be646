#pragma once

#include <string>

#include "tools/content_builder/references.h"

// Assets that bundles hold only as a description, of which the client makes them.
namespace builder {
std::string DescribeMaterial(const platform::Map& members, References& references);
std::string DescribeController(const platform::Map& members, References& references);
}  // namespace builder
