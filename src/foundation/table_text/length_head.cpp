/*
 * Puts a two-byte length in front of a block of bytes, so that a reader can tell how many follow.
 */
#include "foundation/table_text/length_head.h"

#include "platform/core/error.h"

namespace CommonUtils {
std::string FillLengthHead(std::string_view srcData, uint16_t length) {
  if (length > srcData.size())
    throw platform::Error("{} bytes cannot have the length {}", srcData.size(), length);
  // A length of 300, which is 0x012C, gives the bytes 2C 01.
  std::string bytes{static_cast<char>(length), static_cast<char>(length >> 8)};
  bytes += srcData.substr(0, length);
  return bytes;
}

std::string FillLengthHead(std::string_view srcData) {
  if (srcData.size() > UINT16_MAX)
    throw platform::Error("{} bytes are too many for a length head", srcData.size());
  return FillLengthHead(srcData, static_cast<uint16_t>(srcData.size()));
}
}  // namespace CommonUtils
