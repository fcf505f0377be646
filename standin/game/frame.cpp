/*
 * Wraps message bodies into frames and cuts a client's stream back into messages. Both ways use
 * the one key that the constructor reads: `Pack` adds its entries to the bytes behind the id, and
 * `Take` subtracts them again. `Take` shortens the stream only when it gives a frame, so a caller
 * can append what arrives later and ask again.
 */
#include "standin/game/frame.h"

#include "foundation/crypto/secrets.h"
#include "foundation/text/text_utils.h"
#include "platform/data/parse_integer.h"
#include "standin/game/bytes.h"

namespace standin {
namespace {
constexpr std::string_view KeyName = "wireKey";
constexpr size_t HeadSize = 6;
constexpr size_t IdSize = 2;
constexpr size_t MaxFrameSize = 4 << 20;
}  // namespace

FrameCodec::FrameCodec() {
  const std::string secret = foundation::Secrets::Get(KeyName);
  const std::vector<std::string_view> entries = foundation::Split(secret, ',');
  if (entries.size() != key.size())
    throw platform::Error("the secret {} hasn't {} entries", KeyName, key.size());
  for (size_t place = 0; place < key.size(); ++place) {
    const auto entry = platform::ParseInteger<int16_t>(foundation::Trim(entries[place]));
    if (!entry) throw platform::Error("an entry of the secret {} is no number of 16 bits", KeyName);
    // Just the low eight bits count: -1 becomes 255, and 300 becomes 44.
    key[place] = static_cast<uint8_t>(*entry);
  }
}

std::string FrameCodec::Pack(std::string_view body) const {
  ByteWriter frame;
  // The length includes the head itself, so a body of 10 bytes is announced as 16.
  frame.Number(HeadSize + body.size(), 4).Number(0, 2).Bytes(body);
  // The key starts behind the id and comes round after 19 bytes: places 2 and 21 of the body both
  // use its first entry.
  for (size_t place = IdSize; place < body.size(); ++place)
    frame.bytes[HeadSize + place] += static_cast<char>(key[(place - IdSize) % key.size()]);
  return std::move(frame.bytes);
}

std::optional<Frame> FrameCodec::Take(std::string_view& stream) const {
  if (stream.size() < HeadSize) return std::nullopt;
  ByteReader in(stream);
  const uint64_t size = in.Number(4);
  // Judged before the wait for the rest, or an impossible length would keep the stream waiting for
  // bytes that never come. The least is 8, a head and an id.
  if (size < HeadSize + IdSize || size > MaxFrameSize)
    throw ProtocolError("a frame cannot have the length {}", size);
  if (stream.size() < size) return std::nullopt;

  Frame frame{.serial = static_cast<uint16_t>(in.Number(2)), .bytes = std::string(stream.substr(0, size))};
  frame.id = static_cast<uint16_t>(in.Number(IdSize));
  frame.payload = in.Bytes(size - HeadSize - IdSize);
  for (size_t place = 0; place < frame.payload.size(); ++place)
    frame.payload[place] -= static_cast<char>(key[place % key.size()]);
  stream.remove_prefix(size);
  return frame;
}
}  // namespace standin
