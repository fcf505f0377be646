#pragma once

#include <map>
#include <string>

#include "platform/core/error.h"

namespace builder {
// The bytes of files, by their paths below one folder.
using FileSet = std::map<std::string, std::string>;

// Raises for a path that could lead out of the folder, and for one that is there already.
void AddFile(const std::string& path, std::string bytes, FileSet& files);

// All files in and below that folder of the root, without the hidden files and backups that editors leave.
FileSet ReadTree(const std::string& root, const std::string& folder = "");

// The builder's input, from all files in and below that folder. Texts come without a byte order mark, and
// their lines end as on Linux, whatever editor has saved them. Only the entity definitions stay as they are,
// since the servers, who may hold them so, compare their digest.
FileSet ReadSources(const std::string& root);

// The same error with the path of its source. The line stands there, too, if the error begins with a
// quotation from it, or says that it is no JSON.
platform::Error AtItsPlace(const platform::Error& error, const FileSet& sources, const std::string& path);

// Hands one source to `use`, and names it in any error.
template <class Use> auto WithSource(const FileSet& sources, const std::string& path, const Use& use) try {
  const auto source = sources.find(path);
  if (source == sources.end()) throw platform::Error("it is missing");
  return use(source->second);
} catch (const platform::Error& error) {
  throw AtItsPlace(error, sources, path);
}
}  // namespace builder
