/*
 * Turns numbers, flags and texts into the bytes of a package's index and back. The decoders all
 * cut their bytes with `Take`, which checks the bounds and moves the shared `position`, so fields
 * must be read in the order in which they were written.
 */
#include "loader/package/encode_decoder.h"

#include "foundation/table_text/length_head.h"
#include "platform/core/error.h"

namespace {
std::string_view Take(std::string_view bytes, size_t& position, size_t count) {
  // Compares with what is left instead of adding, as `position + count` could wrap around. The
  // first test keeps the subtraction from wrapping. On a throw `position` stays put.
  if (position > bytes.size() || count > bytes.size() - position)
    throw platform::Error("{} bytes end inside the field at {}", bytes.size(), position);
  position += count;
  return bytes.substr(position - count, count);
}

uint32_t TakeNumber(std::string_view bytes, size_t& position, size_t width) {
  const std::string_view field = Take(bytes, position, width);
  uint32_t number = 0;
  // Goes from the last byte to the first: 34 12 gives 0x12, then 0x1234. Without the cast a byte
  // from 0x80 up could be negative and fill the upper bits with ones.
  for (size_t place = width; place-- > 0;) number = number << 8 | static_cast<uint8_t>(field[place]);
  return number;
}
}  // namespace

std::string EncodeDecoder::EncodeUInt32(uint32_t value) {
  std::string bytes;
  // The lowest byte goes first, so 0x1234 becomes 34 12 00 00.
  for (size_t place = 0; place < sizeof value; ++place) bytes += static_cast<char>(value >> 8 * place);
  return bytes;
}

std::string EncodeDecoder::EncodeBoolean(bool value) { return {static_cast<char>(value)}; }

std::string EncodeDecoder::EncodeString(std::string_view text) { return CommonUtils::FillLengthHead(text); }

uint32_t EncodeDecoder::DecodeUInt32(std::string_view bytes, size_t& position) {
  return TakeNumber(bytes, position, sizeof(uint32_t));
}

uint16_t EncodeDecoder::DecodeUInt16(std::string_view bytes, size_t& position) {
  return static_cast<uint16_t>(TakeNumber(bytes, position, sizeof(uint16_t)));
}

bool EncodeDecoder::DecodeBoolean(std::string_view bytes, size_t& position) {
  return TakeNumber(bytes, position, 1) != 0;
}

std::string_view EncodeDecoder::CutLengthHead(std::string_view bytes, size_t& position) {
  // Moves `position` past the length at once. If the text is then cut short, the throw leaves it
  // there, and not at the field's start.
  const uint16_t length = DecodeUInt16(bytes, position);
  return Take(bytes, position, length);
}

std::string EncodeDecoder::DecodeString(std::string_view bytes, size_t& position) {
  return std::string(CutLengthHead(bytes, position));
}
