#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace standin {
// How a message travels: the length of it all in four bytes, two bytes that number a client's calls, and the
// body. Behind the two bytes of its id the body is scrambled.
struct Frame {
  uint16_t id = 0;
  uint16_t serial = 0;
  std::string payload = {};  // plain
  std::string bytes = {};    // as they arrived
};

class FrameCodec {
 public:
  // Takes the wire key from the secrets, and raises if that hasn't 19 entries.
  FrameCodec();

  std::string Pack(std::string_view body) const;
  // Takes the first frame off the stream; none until it is whole. Raises for a length that no client writes.
  std::optional<Frame> Take(std::string_view& stream) const;

 private:
  // Modulo 256.
  std::array<uint8_t, 19> key;
};
}  // namespace standin
