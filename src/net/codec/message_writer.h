#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>

#include "net/codec/bit_converter_extend.h"
#include "net/codec/buffer_pool.h"
#include "net/messages/msgid_type.h"

namespace net {
// Builds one message. Numbers are written in place; the buffer comes from the pool and goes back there, also
// when an argument fails the message half-way.
class MessageWriter {
 public:
  MessageWriter() : buffer(BufferPool::Get()) {}
  ~MessageWriter() { BufferPool::Recycle(std::move(buffer)); }
  MessageWriter(const MessageWriter&) = delete;
  MessageWriter& operator=(const MessageWriter&) = delete;

  template <class T> void Push(T number) {
    const auto bytes = BitConverterExtend::GetBytes(number);
    buffer.append(bytes.data(), bytes.size());
  }
  // A message begins with its id.
  void Push(MSGIDType id) { Push(static_cast<uint16_t>(id)); }
  // A text, a blob or a table, behind its 16-bit count. Raises above 65,535 bytes.
  void PushCounted(std::string_view bytes);

  std::string_view Bytes() const { return buffer; }

 private:
  std::string buffer;
};
}  // namespace net
