/*
 * Lets an update work on a twin of the package, so that the package itself stays whole until a
 * rename puts the twin in its place. `Make` settles what an earlier update left behind and then
 * copies, while `Use` and `SwitchIn` point the shared file system at one path or the other.
 */
#include "loader/package/working_copy.h"

#include <cerrno>

#include "foundation/text/a10001.h"
#include "loader/package/vorn_file_system.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"

namespace loader {
using namespace platform;

namespace {
constexpr size_t PieceSize = 1 << 20;

struct CopyNames : foundation::Names<CopyNames> {
  const std::string Suffix = Text(253);
};

// After an update was cut short the backup is the index, and the copy would lack it.
void SaveBackedUpIndex(const std::string& packagePath) {
  if (!Files::Exists(packagePath) || !Files::Exists(VornFileSystem::BackUpPathOf(packagePath))) return;
  // The backup goes last: if the run ends between the two steps after `Init`, it still counts as
  // the index.
  VornFileSystem package;  // would create a missing file
  package.Init(packagePath);
  package.SaveIndexInfo();
  package.CleanBackUpIndex();
}

void Copy(const std::string& path, const std::string& newPath, const std::stop_token& stop) {
  std::optional<File> source = File::OpenToRead(path);
  if (!source) throw FileError({"copy", path}, ENOENT);
  File target = File::OpenToWrite(newPath, File::Mode::Overwrite);
  std::string piece(PieceSize, '\0');
  // A stop counts as a read of nothing, like the end of the file, so the loop ends without an
  // error.
  while (const size_t count = stop.stop_requested() ? 0 : source->Read(piece))
    target.Write({piece.data(), count});
}
}  // namespace

WorkingCopy::WorkingCopy(std::string_view packagePath)
    : packagePath(packagePath), path(this->packagePath + CopyNames::Instance().Suffix) {
  // With equal paths `Delete` would remove the package itself.
  if (path == packagePath) throw Error("the working copy of {} has no name of its own", packagePath);
}

void WorkingCopy::Make(const std::stop_token& stop) const {
  SaveBackedUpIndex(packagePath);
  Delete();
  Copy(packagePath, path, stop);
}

void WorkingCopy::Use() const { VornFileSystem::Instance().SetFileFullName(path); }

void WorkingCopy::SwitchIn() const {
  // This closes the copy's file before the rename, and the index in memory stays, which fits the
  // bytes that move.
  VornFileSystem::Instance().SetFileFullName(packagePath);
  Files::Rename(path, packagePath);
}

void WorkingCopy::Delete() const {
  Files::Delete(path);
  VornFileSystem::DeleteBackUpOf(path);
}
}  // namespace loader
