#include "platform/files/temporary_folder.h"

#include <cerrno>
#include <cstdlib>
#include <filesystem>

#include "platform/files/file_error.h"

namespace platform {
TemporaryFolder::TemporaryFolder()
    : path(std::filesystem::canonical(std::filesystem::temp_directory_path()) / "vorn-XXXXXX") {
  if (!mkdtemp(path.data())) throw FileError({"make the folder", path}, errno);
}

TemporaryFolder::~TemporaryFolder() {
  std::error_code leftToTheSystem;
  std::filesystem::remove_all(path, leftToTheSystem);
}
}  // namespace platform
