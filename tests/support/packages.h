#pragma once

#include <string>
#include <string_view>

#include "support/entries.h"

namespace test {
// The bytes of a package.
std::string PackageOf(const Entries& entries);
// As a client would open it, so a backup counts. Raises for one that is missing or damaged.
Entries ReadPackage(std::string_view path);
}  // namespace test
