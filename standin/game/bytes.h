#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/core/error.h"

namespace standin {
// A client has sent what no client may send.
class ProtocolError : public platform::Error {
 public:
  using Error::Error;
};

// Nearly all numbers travel with their high byte first.
enum class ByteOrder { HighFirst, LowFirst };

class ByteWriter {
 public:
  ByteWriter& Number(uint64_t bits, size_t width, ByteOrder order = ByteOrder::HighFirst);
  ByteWriter& Bytes(std::string_view added);
  // Behind their count in two bytes. Raises above 65,535.
  ByteWriter& Counted(std::string_view added);

  std::string bytes;
};

// Raises `ProtocolError` where bytes are missing.
class ByteReader {
 public:
  explicit ByteReader(std::string_view bytes) : left(bytes) {}

  uint64_t Number(size_t width, ByteOrder order = ByteOrder::HighFirst);
  std::string_view Bytes(size_t count);
  std::string_view Counted() { return Bytes(Number(2)); }
  size_t CountLeft() const { return left.size(); }

 private:
  std::string_view left;
};
}  // namespace standin
