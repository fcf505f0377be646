/*
 * Appends byte strings behind a 16-bit count.
 */
#include "net/codec/message_writer.h"

#include "platform/core/error.h"

namespace net {
void MessageWriter::PushCounted(std::string_view bytes) {
  // Checked before writing: a size of 65,536 would be cast to 0.
  if (bytes.size() > UINT16_MAX) {
    throw platform::Error("{} bytes are too many for one value: {} fit", bytes.size(), UINT16_MAX);
  }
  Push(static_cast<uint16_t>(bytes.size()));
  buffer.append(bytes);
}
}  // namespace net
