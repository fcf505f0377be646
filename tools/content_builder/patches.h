#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/content_builder/file_set.h"

namespace builder {
// The bytes of this zip differ from one call to the next.
std::string ZippedWithPassword(const FileSet& files);

// The folders of versions in which these files lie, "1.3.0.5/lua/main.lua", the oldest first.
std::vector<std::string> ListVersions(const FileSet& files);

struct Patches {
  FileSet packages = {};     // by their file names
  std::string list = {};     // with their sizes, file counts and digests
  std::string version = {};  // to which the last of them leads
};

// From files below one folder for each version, "1.3.0.5/lua/main.lua". A patch leads from the version before
// it to its own, the first from `installed`. The list fits only the zips of the same call.
Patches BuildPatches(const FileSet& changed, std::string_view installed, std::string_view suffix);
}  // namespace builder
