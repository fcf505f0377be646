#pragma once

#include <map>
#include <string>

namespace builder {
// The bytes of files, by their paths below one folder.
using FileSet = std::map<std::string, std::string>;
}  // namespace builder
