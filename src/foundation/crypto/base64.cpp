#include "foundation/crypto/base64.h"

#include <nettle/base64.h>

#include <cstdint>

#include "platform/core/error.h"

namespace foundation {
std::string ToBase64(std::string_view bytes) {
  std::string text(BASE64_ENCODE_RAW_LENGTH(bytes.size()), '\0');
  base64_encode_raw(text.data(), bytes.size(), reinterpret_cast<const uint8_t*>(bytes.data()));
  return text;
}

std::string FromBase64(std::string_view text) {
  base64_decode_ctx decoder;
  base64_decode_init(&decoder);
  std::string bytes(BASE64_DECODE_LENGTH(text.size()), '\0');
  size_t size = 0;
  const bool isRead = base64_decode_update(&decoder, &size, reinterpret_cast<uint8_t*>(bytes.data()),
                                           text.size(), text.data()) &&
                      base64_decode_final(&decoder);
  // nettle passes over white space, which shows in the length.
  if (!isRead || BASE64_ENCODE_RAW_LENGTH(size) != text.size())
    throw platform::Error("the text is no Base64");
  bytes.resize(size);
  return bytes;
}
}  // namespace foundation
