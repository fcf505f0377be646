#pragma once

#include <string>

#include "tools/content_builder/file_set.h"

// What the stand-in HTTP server serves.
namespace builder {
// Each served folder whose name ends in `suffix` becomes one file of that name.
void PackFolders(const std::string& suffix, std::string (*pack)(const FileSet& files), FileSet& built);

// A zip as installers want it: nothing is compressed.
std::string Stored(const FileSet& files);

// In served XML, "${md5 /a.pkg}" and "${size /a.pkg}" become those of that served file. Raises if there is
// none.
void FillDigests(FileSet& built);
}  // namespace builder
