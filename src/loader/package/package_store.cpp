#include "loader/package/package_store.h"

#include "platform/core/error.h"

namespace loader {
using platform::Error, platform::File;

FileStore::FileStore(std::string_view path) : file(File::OpenToWrite(path, File::Mode::Update)) {}

std::string FileStore::Read(uint64_t position, size_t count) const {
  std::string bytes(count, '\0');
  if (file.ReadAt(position, bytes) < count)
    throw Error("{} ends before its byte {}", file.Path(), position + count);
  return bytes;
}

void FileStore::Finish(uint64_t size) {
  file.Truncate(size);
  file.Sync();
}

std::string MemoryStore::Read(uint64_t position, size_t count) const {
  if (position + count > Size())
    throw Error("the package in memory ends before its byte {}", position + count);
  return image.substr(position, count);
}

void MemoryStore::Write(uint64_t position, std::string_view bytes) {
  const uint64_t end = position + bytes.size();
  if (end > maxSize) throw Error("the package in memory cannot grow beyond {} bytes", maxSize);
  if (end > Size()) image.resize(end);
  bytes.copy(image.data() + position, bytes.size());
}
}  // namespace loader
