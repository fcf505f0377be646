#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/object.h"
#include "platform/core/routine.h"

// The objects of an atlas as a reskinned build shows them.
struct ReskinnedAtlas {
  using Objects = std::vector<platform::Ref<platform::Object>>;

  Objects objects;   // in the order of the atlas, and with the same names
  Objects leftOver;  // what was replaced, and new pictures: they end with the bundle
};

// Whether this is a reskinned build, and the bundle an atlas of the interface.
bool IsReskinnedAtlas(std::string_view physicalPath);

// The sprites are cut from the picture that is shipped for the atlas or, if there is none, from those for
// single sprites. A sprite without another picture, or with too small a one, stays as it is.
platform::Routine<ReskinnedAtlas> ReskinAtlas(std::string physicalPath, ReskinnedAtlas::Objects objects);
