#include "net/transport/frame_cutter.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string_view>

#include "net/codec/bit_converter_extend.h"
#include "platform/core/error.h"

namespace net {
void FrameCutter::Cut(size_t count, ReceivedBodies& bodies) {
  filled += count;
  std::string_view rest(buffer.data(), filled);
  size_t frameLength = HeadLength;
  while (rest.size() >= HeadLength) {
    const int64_t total = BitConverterExtend::To<int32_t>(rest, 0);
    if (total > int64_t{LongestFrame}) throw platform::Error("a frame of {} bytes", total);
    frameLength = static_cast<size_t>(std::max<int64_t>(total, HeadLength));
    if (rest.size() < frameLength) break;
    // An impossible length gives an empty body, which its reader refuses; a frame of a head alone gives none.
    if (total != HeadLength) bodies.Add(rest.substr(HeadLength, frameLength - HeadLength));
    rest.remove_prefix(frameLength);
  }
  filled = rest.size();
  if (rest.data() != buffer.data()) std::memmove(buffer.data(), rest.data(), filled);
  if (buffer.size() < frameLength) buffer.resize(frameLength);
}
}  // namespace net
