#pragma once

#include <string>

namespace loader {
// Closes the package and deletes it, with all else that was installed or downloaded. Raises at the first file
// that cannot be deleted.
void DeleteClientFiles(const std::string& packagePath);
}  // namespace loader
