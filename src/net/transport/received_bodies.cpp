#include "net/transport/received_bodies.h"

#include "net/transport/frame_cutter.h"

namespace net {
void ReceivedBodies::Add(std::string_view body) {
  marks.push_back({static_cast<int32_t>(bytes.size()), static_cast<int32_t>(body.size())});
  bytes += body;
}

std::span<char> ReceivedBodies::TakeNext() {
  const ReceiveMark mark = marks.at(taken);
  ++taken;
  return std::span(bytes).subspan(mark.idx, mark.len);
}

void ReceivedBodies::Clear() {
  bytes.clear();
  marks.clear();
  taken = 0;
}

size_t ReceivedBodies::SizeOfFrames() const { return bytes.size() + marks.size() * FrameCutter::HeadLength; }
}  // namespace net
