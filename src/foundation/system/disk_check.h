#pragma once

#include <array>
#include <cstdint>

#include "platform/files/file.h"

// Copies through one small buffer, so only one thread may use it at a time.
class DiskCheck {
 public:
  // All that is left of an archive's entry, or of anything else that has the `Read` of a `File`.
  template <class Entry> void WriteFile(Entry& entry, platform::File& output) {
    while (const size_t size = entry.Read(buffer)) output.Write({buffer.data(), size});
  }

  void TryCreateFile(int64_t /*size*/) {}

 private:
  std::array<char, 10240> buffer;
};
