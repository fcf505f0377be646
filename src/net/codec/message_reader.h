#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "foundation/log/line_budget.h"
#include "net/codec/bit_converter_extend.h"

namespace net {
// Reads the payload of one message. Its end is the body's, behind which the next message lies: nothing reads
// beyond it. A read that would raises and does not move the position, but the count before a text or a blob
// stays read.
class MessageReader {
 public:
  explicit MessageReader(std::string_view body, size_t position = 0) : body(body), position(position) {}

  // A boolean is any `uint8_t` but 0.
  template <class T> T Read() {
    const T value = BitConverterExtend::To<T>(body, position);
    position += sizeof(T);
    return value;
  }
  // The bytes of a text, a blob or a table, behind their 16-bit count. They last as long as the body.
  std::string_view ReadCounted();
  // As `ReadCounted`, but as a text: what is no UTF-8 becomes U+FFFD.
  std::string ReadText();

  bool IsAtEnd() const { return position >= End(); }
  size_t End() const { return body.size(); }
  size_t Position() const { return position; }
  // The position is trusted: beyond the end it leaves nothing to read.
  void MoveTo(size_t newPosition) { position = newPosition; }

  // All bytes of the message, its id included.
  std::string_view Body() const { return body; }

  // The log lines for faulty values that do not fail the message.
  foundation::LineBudget budget;

 private:
  std::string_view body;
  size_t position;
};
}  // namespace net
