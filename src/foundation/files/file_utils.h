#pragma once

#include <optional>
#include <string>
#include <string_view>

// Whole files, from any thread. A missing file reads as none; every other failure raises a `FileError`.
class FileUtils {
 public:
  // Without its byte-order mark.
  static std::optional<std::string> LoadFile(std::string_view path);
  static std::optional<std::string> LoadByteFile(std::string_view path);

  // All four make the missing folders, and whatever happens they leave the old file or the new one, whole.
  static void SaveText(std::string_view path, std::string_view text) { SaveBytes(path, text); }
  static void SaveBytes(std::string_view path, std::string_view bytes);
  // Both take a backslash in the path for a '/', and `WriterFile` adds a line break.
  static void WriterFile(std::string_view path, std::string_view text);
  static void WriterByteFile(std::string_view path, std::string_view bytes);

  // What stands before the last '/'; empty without one.
  static std::string GetDirectoryName(std::string_view path);
};
