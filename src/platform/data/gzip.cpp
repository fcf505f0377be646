#include "platform/data/gzip.h"

#define ZLIB_CONST
#include <zlib.h>

#include <algorithm>
#include <array>
#include <memory>

#include "platform/core/error.h"

namespace platform {
std::string Gunzip(std::string_view packed, size_t mostBytes) {
  constexpr int GzipOnly = 16 + MAX_WBITS;
  z_stream stream{};
  if (inflateInit2(&stream, GzipOnly) != Z_OK) throw Error("no memory to unpack a gzip stream");
  const std::unique_ptr<z_stream, decltype(&inflateEnd)> ending(&stream, inflateEnd);

  std::string bytes;
  std::array<char, 32 << 10> piece;
  for (int result = Z_STREAM_END; !packed.empty() || result != Z_STREAM_END;) {
    if (result == Z_STREAM_END) inflateReset(&stream);  // a member begins
    const size_t offered = std::min(packed.size(), piece.size());
    stream.next_in = reinterpret_cast<const Bytef*>(packed.data());
    stream.avail_in = static_cast<uInt>(offered);
    stream.next_out = reinterpret_cast<Bytef*>(piece.data());
    stream.avail_out = piece.size();

    result = inflate(&stream, Z_NO_FLUSH);
    if (result != Z_OK && result != Z_STREAM_END)
      throw Error("the gzip stream is damaged: {}", stream.msg ? stream.msg : "it is cut short");
    packed.remove_prefix(offered - stream.avail_in);
    const size_t count = piece.size() - stream.avail_out;
    if (count > mostBytes - bytes.size()) throw Error("the gzip stream holds more than {} bytes", mostBytes);
    bytes.append(piece.data(), count);
  }
  return bytes;
}
}  // namespace platform
