/*
 * Writes and reads numbers of a given width and strings behind a count. Writer and reader share
 * `ShiftOf`, so both agree on the byte order.
 */
#include "standin/game/bytes.h"

namespace standin {
namespace {
// How far the byte at `place` lies from the lowest bit.
size_t ShiftOf(size_t place, size_t width, ByteOrder order) {
  // With a width of 2 and the high byte first, place 0 is shifted by 8 and place 1 by 0, so 0x1234
  // travels as 12 34.
  return 8 * (order == ByteOrder::HighFirst ? width - 1 - place : place);
}
}  // namespace

ByteWriter& ByteWriter::Number(uint64_t bits, size_t width, ByteOrder order) {
  for (size_t place = 0; place < width; ++place)
    bytes += static_cast<char>(bits >> ShiftOf(place, width, order));
  return *this;
}

ByteWriter& ByteWriter::Bytes(std::string_view added) {
  bytes += added;
  return *this;
}

ByteWriter& ByteWriter::Counted(std::string_view added) {
  if (added.size() > UINT16_MAX) throw platform::Error("{} bytes are too many for one value", added.size());
  return Number(added.size(), 2).Bytes(added);
}

uint64_t ByteReader::Number(size_t width, ByteOrder order) {
  uint64_t bits = 0;
  size_t place = 0;
  // The cast to `uint8_t` keeps a byte above 0x7F from filling the higher bits with ones.
  for (const char byte : Bytes(width))
    bits |= uint64_t{static_cast<uint8_t>(byte)} << ShiftOf(place++, width, order);
  return bits;
}

std::string_view ByteReader::Bytes(size_t count) {
  if (count > left.size()) throw ProtocolError("{} bytes are needed, {} are left", count, left.size());
  // The result points into the reader's input and is valid no longer than that.
  const std::string_view taken = left.substr(0, count);
  left.remove_prefix(count);
  return taken;
}
}  // namespace standin
