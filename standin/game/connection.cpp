/*
 * Runs the server's end of one client connection and lets a script disturb it. `Receive` gathers
 * bytes in `received`, from which `TakeFrame` cuts frames; `SendRaw` gathers bytes in `waiting`,
 * which `Flush` writes. `readable` and `writable` say how many more bytes may pass, with SIZE_MAX
 * for no limit. `Awaits` compares the counts of both ends to tell whether anything is still under
 * way.
 */
#include "standin/game/connection.h"

#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <utility>

#include "standin/game/bytes.h"
#include "standin/game/message_ids.h"

namespace standin {
namespace {
using platform::Socket;
using Phase = Socket::State::Phase;
using Reader = Socket::State::Reader;

uint16_t PortOf(int (*name)(int, sockaddr*, socklen_t*), const Descriptor& descriptor) {
  sockaddr_in place{};
  socklen_t size = sizeof place;
  name(descriptor.Get(), reinterpret_cast<sockaddr*>(&place), &size);
  return ntohs(place.sin_port);
}

// True also while bytes of the peer's are unread.
bool HasLeft(const Descriptor& descriptor) {
  // The timeout of 0 makes this a mere look. Errors and a full hang-up are reported too, though
  // not asked for.
  pollfd asked{.fd = descriptor.Get(), .events = POLLRDHUP, .revents = 0};
  return poll(&asked, 1, 0) > 0;
}

bool IsThere(Connection::Client client) { return client && client->phase == Phase::Connected; }
// A client that has spoken and has no reader yet is about to start it.
bool Reads(Connection::Client client) {
  if (!IsThere(client)) return false;
  const bool isAboutToRead = client->reader == Reader::None && client->bytesSent > 0;
  return isAboutToRead || client->reader == Reader::Busy || client->reader == Reader::Waiting;
}
}  // namespace

// The ports are read from the member, as `accepted` has been moved from by then, so `descriptor`
// must stay declared before `ports`.
Connection::Connection(int number, Descriptor accepted, const FrameCodec& codec)
    : number(number),
      descriptor(std::move(accepted)),
      ports{.client = PortOf(getpeername, descriptor), .server = PortOf(getsockname, descriptor)},
      codec(codec) {}

void Connection::Close() {
  descriptor.Close();
  // Unlike an end noticed in `Receive`, which leaves `received` alone, this also drops frames that
  // haven't been taken.
  received.clear();
  takenCount = 0;
  waiting.clear();
}

void Connection::Receive() {
  // Bytes of taken frames are erased only now, so a view into `received` must not be kept beyond
  // this call.
  received.erase(0, std::exchange(takenCount, 0));
  // Once the limit is used up nothing is read any more, so the client's end has to be found by
  // polling.
  if (readable == 0 && HasLeft(descriptor)) return descriptor.Close();
  std::array<char, 1 << 16> piece;
  while (IsOpen() && readable > 0) {
    const ssize_t count = recv(descriptor.Get(), piece.data(), std::min(piece.size(), readable), 0);
    // Nothing more has come for now. Any other failure, like a count of 0 for the client's end,
    // closes the descriptor.
    if (count < 0 && errno == EAGAIN) return;
    if (count <= 0) return descriptor.Close();
    received.append(piece.data(), count);
    receivedCount += count;
    if (readable != SIZE_MAX) readable -= count;
  }
}

std::optional<Frame> Connection::TakeFrame() {
  std::string_view left = std::string_view(received).substr(takenCount);
  std::optional<Frame> frame = codec.Take(left);
  if (!frame) return std::nullopt;
  // The codec has cut the frame off the front of `left`: if 30 of 100 bytes remain, 70 are taken.
  takenCount = received.size() - left.size();
  ++frameCount;
  // Only calls are counted; other messages must carry 0. After 65,535 the count starts again at 0.
  const uint16_t expected = to_server::IsCall(frame->id) ? nextSerial++ : 0;
  if (frame->serial != expected)
    throw ProtocolError("message {} has the serial number {} in place of {}", frame->id, frame->serial,
                        expected);
  return frame;
}

void Connection::SendRaw(std::string_view bytes) {
  if (IsOpen() && !isSilent) waiting += bytes;
}

void Connection::Flush(Client client) {
  if (!IsOpen()) return;
  size_t count = std::min(waiting.size(), writable);
  // While the client reads, the next byte waits until all earlier ones have been received: with 5
  // written and 4 received nothing goes out. A client that isn't reading is not waited for.
  if (isBytewise)
    count = Reads(client) && client->bytesReceived < writtenCount ? 0 : std::min<size_t>(count, 1);
  // Without MSG_NOSIGNAL, writing to a connection that the client has closed could end the process
  // by a signal.
  const ssize_t written = count > 0 ? send(descriptor.Get(), waiting.data(), count, MSG_NOSIGNAL) : 0;
  if (written > 0) {
    waiting.erase(0, written);
    writtenCount += written;
    if (writable != SIZE_MAX) writable -= written;
  }
  // After a cut behind 3 of 10 bytes, those 3 are written first and `Close` drops the other 7. A
  // cut at 0 closes at the next flush.
  if (writable == 0) Close();
}

void Connection::Cut(std::optional<size_t> count) { writable = count.value_or(waiting.size()); }

std::string Connection::Awaits(Client client) const {
  if (!IsOpen()) return Reads(client) ? "the client to see its end" : "";
  const uint64_t sentCount = writtenCount + waiting.size();
  if (Reads(client) && (client->bytesReceived < sentCount || client->reader != Reader::Waiting))
    return fmt::format("the client to read {} bytes and wait for more", sentCount);
  if (!IsThere(client)) return "its end";
  // Whatever else the client has sent is left unread on purpose, so waiting for it would never
  // end.
  if (readable == 0) return "";
  if (receivedCount < client->bytesSent)
    return fmt::format("{} bytes from the client, of which {} have come", client->bytesSent, receivedCount);
  return "";
}
}  // namespace standin
