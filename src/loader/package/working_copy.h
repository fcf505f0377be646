#pragma once

#include <stop_token>
#include <string>
#include <string_view>

namespace loader {
// The copy of the package that an update fills. It lies beside the package, and takes its place once it is
// whole. Failures raise.
class WorkingCopy {
 public:
  explicit WorkingCopy(std::string_view packagePath);

  // Copies the package as it is now, whatever an earlier update has left. Any thread may call; a stop leaves
  // the copy cut short.
  void Make(const std::stop_token& stop) const;
  // From then on the packed file system reads and changes the copy.
  void Use() const;
  // Makes the copy the package.
  void SwitchIn() const;
  // Deletes the copy with its backup. The packed file system must not use it any more.
  void Delete() const;

 private:
  const std::string packagePath;
  const std::string path;
};
}  // namespace loader
