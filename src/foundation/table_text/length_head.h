#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace CommonUtils {
// `length` in two bytes, the low one first, and then so many bytes of `srcData`. Raises if it has fewer.
std::string FillLengthHead(std::string_view srcData, uint16_t length);
// The same with the length of `srcData` and all its bytes. Raises above 65,535 bytes.
std::string FillLengthHead(std::string_view srcData);
}  // namespace CommonUtils
