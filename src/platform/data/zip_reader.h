#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/files/file.h"

namespace platform {
// What a zip says of an entry. All of it is outside input.
struct ZipEntry {
  bool IsFolder() const { return name.ends_with('/') || name.ends_with('\\'); }

  size_t index = 0;
  std::string name;
  uint64_t size = 0;  // unpacked, as declared
};

// An open zip, for one thread at a time. The password serves the entries that are enciphered; no error text
// holds it. What is no zip raises, and so does an empty file.
class ZipReader {
 public:
  using PieceTaker = std::function<void(std::string_view piece)>;

  // The bytes must outlive the reader.
  explicit ZipReader(std::string_view bytes, std::string_view password = {});
  explicit ZipReader(File file, std::string_view password = {});
  ~ZipReader();

  // In the order of the zip, folders included.
  const std::vector<ZipEntry>& Entries() const { return entries; }

  // Never hands over more than the declared size. Raises for a wrong password, length or checksum, and may
  // do so after the last piece: trust the pieces only once it has returned.
  void Read(const ZipEntry& entry, const PieceTaker& take);

 private:
  struct Archive;

  std::unique_ptr<Archive> archive;
  std::vector<ZipEntry> entries;
};
}  // namespace platform
