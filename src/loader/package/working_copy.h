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

  // Of the package as it is now, whatever an earlier update has left. Any thread; a stop leaves it cut short.
  void Make(const std::stop_token& stop) const;
  // From then on the packed file system reads and changes the copy.
  void Use() const;
  // It becomes the package.
  void SwitchIn() const;
  // With its backup. The packed file system must not use it.
  void Delete() const;

 private:
  const std::string packagePath;
  const std::string path;
};
}  // namespace loader
