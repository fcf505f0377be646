#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace platform {
// Whole files and folders, from any thread. What is missing reads as none and needs no deleting; every other
// failure raises a `FileError`. Only `MakeFolders` makes folders.
class Files {
 public:
  static std::optional<std::string> Read(std::string_view path);
  // In place: a failure or a stop leaves the file cut short.
  static void Write(std::string_view path, std::string_view bytes);
  // Whatever happens, the file is the old one or the new one, whole. For pieces there is `Replacement`.
  static void Replace(std::string_view path, std::string_view bytes);

  // True for a file and for a folder.
  static bool Exists(std::string_view path);
  static bool IsFolder(std::string_view path);
  static std::optional<uint64_t> Size(std::string_view path);
  static std::optional<std::chrono::system_clock::time_point> LastAccess(std::string_view path);
  // The names of the files and folders in it, sorted by their bytes.
  static std::vector<std::string> List(std::string_view folder);

  // Makes the folder with all that are missing above it.
  static void MakeFolders(std::string_view folder);
  // A file at `newPath` is replaced in the same step.
  static void Rename(std::string_view path, std::string_view newPath);
  // A file, a link or an empty folder.
  static void Delete(std::string_view path);
  // Deletes the folder with all that lies in it. A link is deleted, never followed.
  static void DeleteTree(std::string_view path);
};
}  // namespace platform
