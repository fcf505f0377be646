#pragma once

#include <set>
#include <string>
#include <string_view>

#include "platform/data/value.h"

namespace builder {
// Both raise for what the client could not read, and for a clip that names a bone which is not among the
// objects.
void CheckClip(std::string_view path, const platform::Map& clip, const std::set<std::string>& objects);
void CheckController(const platform::Map& controller, const std::set<std::string>& objects);
}  // namespace builder
