#pragma once

#include <string>
#include <string_view>

#include "platform/data/ordered_map.h"

// The list of a hot update, on the server and in the hot folder alike: a line "name,version" for each file.
namespace config {
// The version of each file. Versions are equal or not; none is newer than another.
using HotInfo = platform::OrderedMap<std::string, std::string>;

// Lines are trimmed, fields are not. A line without a version and all fields after it are passed over. A name
// that comes again keeps its place and takes the later version. The names are not checked.
HotInfo ReadHotUpdateInfo(std::string_view text);
std::string WriteHotUpdateInfo(const HotInfo& files);
}  // namespace config
