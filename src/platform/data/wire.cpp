/*
 * Handles the longer paths of the protobuf reader and writer. `EndMessage` completes a length that
 * `Message` left open, and `Grow` replaces a full buffer. On the reading side, `Skip` passes over
 * a field by its wire type, and `TakeLongVarint` goes on after two bytes.
 */
#include "platform/data/wire.h"

#include <cmath>

namespace platform::wire {
void Writer::EndMessage(size_t start) {
  const size_t length = GetBytes().size() - start;
  if (length > 0x7F) {
    // A length of 300 has 9 bits, so (9 - 1) / 7 = 1 more byte is needed.
    const size_t shift = (std::bit_width(length) - 1) / 7;
    MakeRoom(shift);
    std::memmove(&buffer[start + shift], &buffer[start], length);
    position += shift;
  }
  PutVarint(&buffer[start - 1], length);
}

void Writer::Grow(size_t count) {
  constexpr size_t FirstSize = 256;
  const std::string_view bytes = GetBytes();
  const size_t size = std::max(FirstSize, 2 * (bytes.size() + count));
  auto larger = std::make_unique_for_overwrite<char[]>(size);
  position = std::copy(bytes.begin(), bytes.end(), larger.get());
  // `bytes` views the old buffer, which must live until the copy is done.
  end = larger.get() + size;
  buffer = std::move(larger);
}

void Reader::Skip() {
  switch (type) {
    case Type::Varint: Varint(); break;
    case Type::Fixed32: Fixed32(); break;
    case Type::Fixed64: Fixed64(); break;
    case Type::Bytes: Bytes(); break;
    default:
      // `Next` gives 0 at the group's end mark; going through `Message` bounds the recursion by
      // `MaxDepth`.
      Message([this] {
        while (Next()) Skip();
      });
  }
}

uint64_t Reader::TakeLongVarint(uint64_t value) {
#pragma GCC unroll 7
  for (int shift = 14; shift < 63; shift += 7) {
    const uint64_t byte = TakeByte();
    value |= (byte & 0x7F) << shift;
    if (byte < 0x80) return value;
  }
  const uint64_t last = TakeByte();
  // Nine bytes hold 63 bits, so the tenth may add only the top one.
  if (last > 1) Fail("number beyond 64 bits");
  return value | last << 63;
}

float Reader::Narrow(double value) {
  const auto narrowed = static_cast<float>(value);
  // An infinity passes; a finite 1e300 doesn't.
  if (std::isinf(narrowed) && !std::isinf(value)) Fail("number beyond a float");
  return narrowed;
}

void Reader::Fail(const char* fault) { throw Error(fault); }
}  // namespace platform::wire
