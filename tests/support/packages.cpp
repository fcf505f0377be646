/*
 * Packs entries into the bytes of a package, and reads a package file back into entries.
 */
#include "support/packages.h"

#include "loader/package/vorn_file_system.h"
#include "platform/core/error.h"
#include "platform/files/files.h"

namespace test {
std::string PackageOf(const Entries& entries) { return VornFileSystem::Pack(entries); }

Entries ReadPackage(std::string_view path) {
  if (!platform::Files::Exists(path)) throw platform::Error("there is no package {}", path);
  VornFileSystem package;
  package.Init(path);
  Entries entries;
  // `value()` raises when a listed record cannot be loaded, so a damaged package never passes for
  // a smaller one.
  for (const IndexInfo& record : package.FileIndexs())
    entries[record.Id] = package.LoadFile(record.Id).value();
  return entries;
}
}  // namespace test
