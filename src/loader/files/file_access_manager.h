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
  // The full names of the files that lie directly in the folder. Among loose files these are paths, and a
  // missing folder raises.
  static std::vector<std::string> GetFileNamesByDirectory(std::string_view folder);

  // A missing file gives none; but a missing text of the package is empty.
  static std::optional<std::string> LoadText(std::string_view name);
  static std::optional<std::string> LoadBytes(std::string_view name);
  // Always from the package, and the name must be exactly the entry's.
  static std::optional<std::string> LoadFileBlock(std::string_view name, uint32_t offset, int32_t length);
  // A file that is missing in the package is left out with an error line. A missing loose file gives none.
  static Answers LoadFiles(const Requests& requests);

  // Unpacks a patch into the package or among the loose files, whichever are in use.
  static void DecompressFile(std::string_view zipPath, const platform::Action<int64_t>& progress = {});
};
