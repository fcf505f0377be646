#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace platform {
// The bytes of all members of a gzip stream; an empty stream has none. Raises if it is damaged or cut short,
// or holds more than `mostBytes`.
std::string Gunzip(std::string_view packed, size_t mostBytes = 64 << 20);
}  // namespace platform
