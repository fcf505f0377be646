#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

// The fields of a package's index, little-endian. Decoding moves `position` past the field, and raises if the
// bytes end inside it.
class EncodeDecoder {
 public:
  static std::string EncodeUInt32(uint32_t value);
  static std::string EncodeBoolean(bool value);
  // The text behind its length in two bytes. Raises above 65,535 bytes.
  static std::string EncodeString(std::string_view text);

  static uint32_t DecodeUInt32(std::string_view bytes, size_t& position);
  static uint16_t DecodeUInt16(std::string_view bytes, size_t& position);
  static bool DecodeBoolean(std::string_view bytes, size_t& position);
  // Takes what stands behind a length in two bytes. The view lies in `bytes`.
  static std::string_view CutLengthHead(std::string_view bytes, size_t& position);
  static std::string DecodeString(std::string_view bytes, size_t& position);
};
