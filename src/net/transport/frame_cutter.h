#pragma once

#include <cstddef>
#include <span>
#include <string>

#include "net/transport/received_bodies.h"

namespace net {
// Cuts a stream into the bodies of its frames. A frame is its total length (4 bytes), a reserve (2 bytes, of
// no meaning here) and the body.
class FrameCutter {
 public:
  static constexpr size_t HeadLength = 6;
  static constexpr size_t LongestFrame = 4 << 20;

  // Where the next bytes of the stream belong. There is always room for some.
  std::span<char> GetRoom() { return std::span(buffer).subspan(filled); }
  // `count` bytes have come there. All bodies that are now complete go to `bodies`. A frame that claims to be
  // longer than the longest raises, as soon as its head is there.
  void Cut(size_t count, ReceivedBodies& bodies);

 private:
  static constexpr size_t PieceLength = 64 << 10;

  std::string buffer = std::string(PieceLength, '\0');  // begins with the frame that isn't complete yet
  size_t filled = 0;
};
}  // namespace net
