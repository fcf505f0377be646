#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// A list of numbers on its own is a message with a field 1 for each of them.
namespace proto {
std::string EncodeInts(std::span<const int32_t> values);
// Fields with other numbers are passed over. Raises a `wire::Error` for damaged bytes, and for a packed list.
std::vector<int32_t> DecodeInts(std::string_view bytes);
}  // namespace proto
