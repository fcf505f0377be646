#pragma once

#include <string>
#include <string_view>

#include "tools/content_builder/file_set.h"
#include "tools/content_builder/text_table.h"

// What is zipped or enciphered. The keys come from `Secrets`.
namespace builder {
// A zip of one file, without a password.
std::string Zipped(std::string_view name, std::string bytes);

// From rows of file name and classes. A library is the names of the classes that it offers, one a line.
FileSet ReadLibraries(std::string_view table);
// The loader's library as it ships: enciphered, and the only text of a bundle.
std::string LoaderBundle(const std::string& library);

// The first package, with each library zipped and enciphered. Its own zip has no password, because a client
// that runs in memory gives none.
std::string ZippedPackage(FileSet entries, const FileSet& libraries, const TextTable& texts);
}  // namespace builder
