#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/delegate.h"

// The resources that are read by name, on any thread: from the package or, with `IsUseFileSystem` off, from
// loose files in the runtime folder. There a name that leads out of that folder raises.
class FileAccessManager {
 public:
  using Requests = std::vector<std::pair<std::string, std::string>>;                // key and name
  using Answers = std::vector<std::pair<std::string, std::optional<std::string>>>;  // key and bytes

  static bool IsFileExist(std::string_view name);
  // The full names of the files directly in it. Among loose files these are paths, and a missing folder
  // raises.
  static std::vector<std::string> GetFileNamesByDirectory(std::string_view folder);

  // What is missing is none, but for a text in the package, which is empty.
  static std::optional<std::string> LoadText(std::string_view name);
  static std::optional<std::string> LoadBytes(std::string_view name);
  // Always from the package, and the name must be exactly the entry's.
  static std::optional<std::string> LoadFileBlock(std::string_view name, uint32_t offset, int32_t length);
  // What is missing is left out with an error line in the package, and none among loose files.
  static Answers LoadFiles(const Requests& requests);

  // Unpacks a patch into whichever is in use.
  static void DecompressFile(std::string_view zipPath, const platform::Action<int64_t>& progress = {});
};
