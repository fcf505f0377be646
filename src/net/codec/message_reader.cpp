/*
 * Reads byte strings that follow a 16-bit count.
 */
#include "net/codec/message_reader.h"

#include "platform/core/error.h"
#include "platform/data/utf8.h"

namespace net {
std::string_view MessageReader::ReadCounted() {
  const size_t count = Read<uint16_t>();
  // The read above succeeded, so position is at most the size and the subtraction cannot wrap.
  if (body.size() - position < count) {
    throw platform::Error("{} bytes are announced, and {} are left", count, body.size() - position);
  }
  const std::string_view bytes = body.substr(position, count);
  position += count;
  return bytes;
}

std::string MessageReader::ReadText() { return platform::ToUtf8(ReadCounted()); }
}  // namespace net
