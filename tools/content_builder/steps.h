#pragma once

#include <map>
#include <string>

namespace builder {
// The bytes of files, by their paths below one folder.
using FileSet = std::map<std::string, std::string>;

// The content as the client reads it. Equal sources give equal bytes. Raises for a source that is damaged or
// that no step takes, and names it.
FileSet Build(const FileSet& sources);
}  // namespace builder
