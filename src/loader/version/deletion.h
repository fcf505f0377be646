#pragma once

#include <optional>
#include <string>
#include <string_view>

// What discarding and the repair may delete. Their names come from a text table that can be downloaded, and
// on the desktop the runtime folder can be the read-only one, whose files nothing would bring back.
namespace loader {
// The path of `name` in `folder`. None for what lies in the read-only folder; none and an error line for what
// is not below both `folder` and the data folder.
std::optional<std::string> DeletablePath(std::string_view folder, std::string_view name);

// Likewise the folder of the unpacked resource files, and that of the resource packs.
std::optional<std::string> DeletableResourcesFolder();
std::optional<std::string> DeletablePacksFolder();

// Deletes the package with its backup. In the read-only folder, only a package goes that was unpacked from
// the zip beside it. False if none went.
bool DeletePackage(std::string_view path);
// Deletes all that lies in the folder, but for the loader's library.
void EmptyAroundTheLoader(const std::string& folder);
// Deletes what a stop leaves beside the package: the copy of the shipped zip, patches, and the copy that they
// went into. A failure is logged.
void DeleteLeftovers(std::string_view packagePath);
}  // namespace loader
