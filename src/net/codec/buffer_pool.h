#pragma once

#include <string>

// The buffers in which messages are built. They grow with the largest messages seen. Main thread only.
class BufferPool {
 public:
  static constexpr size_t UNIT_BUFFER_LENGTH = 128;

  // Empty, with room for at least that many bytes.
  static std::string Get();
  static void Recycle(std::string buffer);
};
