/*
 * Reads resources by name from one of two places, chosen anew in each call by `UsesPackage`. With
 * the package in use, calls go on to `VornFileSystem`; otherwise `LoosePath` turns the name into a
 * path below `Root()` and the file is read from there. `LoadFileBlock` doesn't ask for the switch.
 * Nothing is cached here.
 */
#include "loader/files/file_access_manager.h"

#include <cerrno>

#include "foundation/files/file_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/system/system_config.h"
#include "loader/package/pkg_file_utils.h"
#include "loader/package/vorn_file_system.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"

using foundation::SafePath;
using platform::FileError, platform::Files;

namespace {
bool UsesPackage() { return SystemConfig::Instance().IsUseFileSystem; }
const std::string& Root() { return SystemConfig::Instance().RuntimeResourcePath; }

// Takes also the full paths that a listing gives.
std::string LoosePath(std::string_view name) {
  // The closing '/' keeps a neighbour from passing for the root: with the root "/data/res", the
  // path "/data/res2/a" isn't cut, while "/data/res/a" becomes "a".
  const std::string root = Root().ends_with('/') ? Root() : Root() + '/';
  if (name.starts_with('/') && name.starts_with(root)) name.remove_prefix(root.size());
  // An empty name, or the root itself with its '/', means the root folder. `Join` gets the rest,
  // and refuses what leads out.
  return name.empty() ? Root() : SafePath::Join(Root(), name);
}

bool IsFile(std::string_view path) { return Files::Exists(path) && !Files::IsFolder(path); }
}  // namespace

bool FileAccessManager::IsFileExist(std::string_view name) {
  return UsesPackage() ? VornFileSystem::Instance().IsFileExist(name) : IsFile(LoosePath(name));
}

std::vector<std::string> FileAccessManager::GetFileNamesByDirectory(std::string_view folder) {
  if (UsesPackage()) return VornFileSystem::Instance().GetFilesByDirectory(folder);

  std::string path = LoosePath(folder);
  // A plain file in the folder's place raises as well, with the same error code as a missing
  // folder.
  if (!Files::IsFolder(path)) throw FileError({"list", path}, ENOENT);
  if (!path.ends_with('/')) path += '/';
  std::vector<std::string> paths;
  for (const std::string& name : Files::List(path)) {
    // Subfolders are skipped. The full paths can go straight back into `LoadBytes` or
    // `IsFileExist`, since `LoosePath` cuts the root off again.
    if (IsFile(path + name)) paths.push_back(path + name);
  }
  return paths;
}

std::optional<std::string> FileAccessManager::LoadText(std::string_view name) {
  if (UsesPackage()) return VornFileSystem::Instance().LoadTextFile(name);
  // The check comes first so that a folder of this name gives none, too, and isn't opened as a
  // file.
  return IsFileExist(name) ? FileUtils::LoadFile(LoosePath(name)) : std::nullopt;
}

std::optional<std::string> FileAccessManager::LoadBytes(std::string_view name) {
  if (UsesPackage()) return VornFileSystem::Instance().LoadFile(name);
  return IsFileExist(name) ? FileUtils::LoadByteFile(LoosePath(name)) : std::nullopt;
}

std::optional<std::string> FileAccessManager::LoadFileBlock(std::string_view name, uint32_t offset,
                                                            int32_t length) {
  return VornFileSystem::Instance().LoadFileBlock(name, offset, length);
}

FileAccessManager::Answers FileAccessManager::LoadFiles(const Requests& requests) {
  Answers answers;
  if (UsesPackage()) {
    // The package gets the whole batch in one call and decides itself which answers it holds.
    for (auto& found : VornFileSystem::Instance().LoadFiles(requests)) answers.emplace_back(std::move(found));
  } else {
    // Here the answers keep the order of the requests, and a name that is asked for twice is read
    // twice.
    for (const auto& [key, name] : requests) answers.emplace_back(key, LoadBytes(name));
  }
  return answers;
}

void FileAccessManager::DecompressFile(std::string_view zipPath, const platform::Action<int64_t>& progress) {
  if (UsesPackage()) {
    PkgFileUtils::DecompressToVornFileAndDirectory(Root(), zipPath, progress);
  } else {
    PkgFileUtils::DecompressToDirectory(Root(), zipPath, progress, true);
  }
}
