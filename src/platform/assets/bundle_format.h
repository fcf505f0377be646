#pragma once

#include <string>
#include <string_view>
#include <vector>

// The bytes of a bundle:
//   "VBDL"; the version, 1; the length of the header. Both numbers have 32 bits, low byte first.
//   The header, in JSON: {"objects":[{"name":"tips","kind":"text","size":12}]}
//   The blobs, in that order and without gaps, up to the end.
namespace platform::bundle_format {
struct Item {
  std::string name;
  std::string kind;
  std::string_view blob;
};

std::string Write(const std::vector<Item>& items);
// The blobs lie in `bytes`. Raises with the reason alone.
std::vector<Item> Read(std::string_view bytes);
}  // namespace platform::bundle_format
