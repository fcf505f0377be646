/*
 * Holds a loopback port whose number stays the same while it opens and closes. One socket is bound
 * for good and never listens, and `Listen` binds a second one to the same number or closes it.
 * Every socket belongs to a `Descriptor`, which closes it at its end.
 */
#include "standin/game/port.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <utility>

#include "platform/core/error.h"

namespace standin {
namespace {
// `errno` tells of the latest failure, so the result has to come here straight from the system
// call.
int Check(int result, const char* what) {
  if (result < 0) throw platform::Error("a stand-in server cannot {}: {}", what, std::strerror(errno));
  return result;
}

// Port 0 is any free one. Two sockets may share a port as long as only the last one listens.
Descriptor Bind(uint16_t port) {
  Descriptor bound(Check(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0), "open a socket"));
  const int on = 1;
  // Must be set before `bind`, and on both sockets, or the listener couldn't take the keeper's
  // port.
  setsockopt(bound.Get(), SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  place.sin_port = htons(port);
  Check(bind(bound.Get(), reinterpret_cast<const sockaddr*>(&place), sizeof place), "take a port");
  return bound;
}

// When port 0 was asked for, only the bound socket knows which number the system picked.
uint16_t NumberOf(const Descriptor& bound) {
  sockaddr_in place{};
  socklen_t size = sizeof place;
  Check(getsockname(bound.Get(), reinterpret_cast<sockaddr*>(&place), &size), "learn its port");
  return ntohs(place.sin_port);
}
}  // namespace

Descriptor::Descriptor(Descriptor&& other) noexcept : number(std::exchange(other.number, -1)) {}

Descriptor& Descriptor::operator=(Descriptor&& other) noexcept {
  // The old descriptor goes to `other`, which closes it at its own end.
  std::swap(number, other.number);
  return *this;
}

void Descriptor::Close() {
  // The number is cleared as it is handed to `close`, so a second call does nothing.
  if (number >= 0) close(std::exchange(number, -1));
}

Port::Port() : keeper(Bind(0)), number(NumberOf(keeper)) { Listen(true); }

void Port::Listen(bool on) {
  if (on == bool(listener)) return;  // a new listener would lose who is about to be accepted
  listener.Close();
  if (!on) return;
  listener = Bind(number);
  Check(listen(listener.Get(), SOMAXCONN), "listen");
}

Descriptor Port::Accept() const {
  if (!listener) return Descriptor();
  // The listener doesn't block: if nobody waits, the result is -1, which makes an empty
  // descriptor.
  Descriptor accepted(accept4(listener.Get(), nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK));
  const int on = 1;
  // Small messages then leave at once and don't wait to be joined with later ones.
  if (accepted) setsockopt(accepted.Get(), IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
  return accepted;
}
}  // namespace standin
