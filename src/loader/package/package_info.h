#pragma once

#include <cstddef>
#include <cstdint>

// The trailer: the last bytes of a package and of its backup.
struct PackageInfo {
  static constexpr size_t GetPackageSize() { return sizeof(IndexOffset); }

  // Where the data area ends, the index begins and the next new entry goes. With 0 no index is read.
  uint32_t IndexOffset = 0;
};
