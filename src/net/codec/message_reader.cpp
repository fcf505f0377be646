#include "net/codec/message_reader.h"

#include "foundation/text/utf8.h"
#include "platform/core/error.h"

namespace net {
std::string_view MessageReader::ReadCounted() {
  const size_t count = Read<uint16_t>();
  if (body.size() - position < count) {
    throw platform::Error("{} bytes are announced, and {} are left", count, body.size() - position);
  }
  const std::string_view bytes = body.substr(position, count);
  position += count;
  return bytes;
}

std::string MessageReader::ReadText() { return foundation::ToUtf8(ReadCounted()); }
}  // namespace net
