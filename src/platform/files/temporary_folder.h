#pragma once

#include <string>

namespace platform {
// A new, empty folder among the system's temporary files, deleted with all in it when this goes. It serves as
// a data folder and so outlasts a client: making and deleting it pass no gate.
class TemporaryFolder {
 public:
  TemporaryFolder();
  ~TemporaryFolder();
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  const std::string& Path() const { return path; }

 private:
  std::string path;
};
}  // namespace platform
