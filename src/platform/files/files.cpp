#include "platform/files/files.h"

#include <sys/stat.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "platform/files/file.h"
#include "platform/files/folders.h"
#include "platform/files/replacement.h"
#include "platform/files/system_call.h"

namespace platform {
using detail::Change, detail::CheckedUnlessMissing, detail::SystemPath;

namespace {
constexpr mode_t FolderPermissions = 0777;  // the process's mask narrows them

enum class Links { Follow, Keep };

std::optional<struct stat> StatusOf(std::string_view path, Links links = Links::Follow) {
  const std::string name = SystemPath(path);
  const auto look = links == Links::Follow ? stat : lstat;
  struct stat status;
  if (CheckedUnlessMissing({"look at", path}, [&] { return look(name.c_str(), &status); }) < 0)
    return std::nullopt;
  return status;
}

// With a '/' at its end, the path of a link would mean what the link leads to.
std::string_view WithoutEndSlashes(std::string_view path) {
  return path.substr(0, path.find_last_not_of('/') + 1);
}
}  // namespace

std::optional<std::string> Files::Read(std::string_view path) {
  std::optional<File> file = File::OpenToRead(path);
  if (!file) return std::nullopt;

  // The size is only a first guess: the file may grow, and those of the system claim to be empty.
  std::string bytes(file->Size() + 1, '\0');
  size_t count = file->Read(bytes);
  while (count == bytes.size()) {
    bytes.resize(2 * count);
    count += file->Read(std::span(bytes).subspan(count));
  }
  bytes.resize(count);
  return bytes;
}

void Files::Write(std::string_view path, std::string_view bytes) {
  File::OpenToWrite(path, File::Mode::Overwrite).Write(bytes);
}

void Files::Replace(std::string_view path, std::string_view bytes) {
  Replacement replacement(path);
  replacement.Write(bytes);
  replacement.Commit();
}

bool Files::Exists(std::string_view path) { return StatusOf(path).has_value(); }

bool Files::IsFolder(std::string_view path) {
  const auto status = StatusOf(path);
  return status && S_ISDIR(status->st_mode);
}

std::optional<uint64_t> Files::Size(std::string_view path) {
  const auto status = StatusOf(path);
  if (!status) return std::nullopt;
  return status->st_size;
}

std::optional<std::chrono::system_clock::time_point> Files::LastAccess(std::string_view path) {
  const auto status = StatusOf(path);
  if (!status) return std::nullopt;
  return std::chrono::system_clock::from_time_t(status->st_atime);
}

std::vector<std::string> Files::List(std::string_view folder) {
  std::vector<std::string> names;
  std::error_code failure;
  std::filesystem::directory_iterator entry(SystemPath(folder), failure);
  for (; !failure && entry != end(entry); entry.increment(failure)) names.push_back(entry->path().filename());
  if (failure && Exists(folder)) throw FileError({"list", folder}, failure.value());
  std::ranges::sort(names);
  return names;
}

void Files::MakeFolders(std::string_view folder) {
  const FileOperation change{"make the folder", folder};
  // To the system that URL is a relative path like any other.
  if (folder.starts_with(Folders::PackageScheme)) throw FileError(change, EROFS);
  if (IsFolder(folder)) return;

  const std::string name(WithoutEndSlashes(folder));
  if (const size_t slash = name.rfind('/'); slash != name.npos && slash > 0)
    MakeFolders(name.substr(0, slash));
  try {
    Change(change, [&] { return mkdir(name.c_str(), FolderPermissions); });
  } catch (const FileError&) {
    if (!IsFolder(name)) throw;  // else another thread was faster
  }
}

void Files::Rename(std::string_view path, std::string_view newPath) {
  const std::string name = SystemPath(path), newName = SystemPath(newPath);
  Change({"rename", path, newPath}, [&] { return std::rename(name.c_str(), newName.c_str()); });
}

void Files::Delete(std::string_view path) {
  const std::string name(WithoutEndSlashes(path));
  if (!StatusOf(name, Links::Keep)) return;
  const FileOperation change{"delete", name};
  FileGate::Pass(change);
  CheckedUnlessMissing(change, [&] { return std::remove(name.c_str()); });
}

void Files::DeleteTree(std::string_view path) {
  const std::string_view root = WithoutEndSlashes(path);
  if (const auto status = StatusOf(root, Links::Keep); status && S_ISDIR(status->st_mode)) {
    for (const std::string& name : List(root)) DeleteTree(fmt::format("{}/{}", root, name));
  }
  Delete(root);
}
}  // namespace platform
