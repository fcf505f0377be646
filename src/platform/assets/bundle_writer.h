#pragma once

#include <string>
#include <string_view>

#include "platform/data/ordered_map.h"

namespace platform {
// Makes the bytes of a bundle; equal input gives equal bytes. It needs no world, and any thread may use it.
class BundleWriter {
 public:
  // The first object to be added is the main one. These raise for a name that is taken, and for an unknown
  // kind.
  BundleWriter& AddText(std::string_view name, std::string_view bytes);
  // `imageBytes` are those of a picture file.
  BundleWriter& AddTexture(std::string_view name, std::string_view imageBytes);
  // The kinds are those of asset_kinds.cpp.
  BundleWriter& Add(std::string_view name, std::string_view kind, std::string_view blob);

  std::string Write() const;

 private:
  struct Entry {
    std::string kind;
    std::string blob;
  };

  OrderedMap<std::string, Entry> entries;
};
}  // namespace platform
