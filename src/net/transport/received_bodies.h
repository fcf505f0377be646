#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Where a received body lies among the others.
struct ReceiveMark {
  int32_t idx = 0;
  int32_t len = 0;
};

namespace net {
// Bodies of frames, in the order of their arrival. Their memory is kept for the next ones.
class ReceivedBodies {
 public:
  void Add(std::string_view body);

  size_t Count() const { return marks.size() - taken; }
  // Gives the oldest body. It may be changed in place, and stays until bodies are added or cleared.
  std::span<char> TakeNext();
  void Clear();

  // The size of all bodies that were added since the last `Clear`, with the heads of their frames.
  size_t SizeOfFrames() const;

 private:
  std::string bytes;
  std::vector<ReceiveMark> marks;
  size_t taken = 0;
};
}  // namespace net
