#pragma once

#include <map>
#include <string>

namespace test {
// What a package, a zip or a folder holds: bytes by name.
using Entries = std::map<std::string, std::string>;
}  // namespace test
