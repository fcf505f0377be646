#pragma once

#include <string>
#include <string_view>

#include "support/entries.h"

namespace test {
// The bytes of a package.
std::string PackageOf(const Entries& entries);
// The package as a client would open it, so a backup counts. Raises if it is missing or damaged.
Entries ReadPackage(std::string_view path);
}  // namespace test
