#pragma once

#include <cstdint>

namespace platform {
// A connection on the loopback.
struct Ports {
  uint16_t client = 0;
  uint16_t server = 0;
  bool operator==(const Ports&) const = default;
};

// With such an object a server in the same process declares, for as long as the object lives, that it keeps
// an answer back on purpose, or the rest of it after so many bytes of the body. `Mailbox::Settle` passes over
// whoever waits for that. It belongs to no world, and to any thread.
class HeldAnswer {
 public:
  explicit HeldAnswer(Ports ports, int64_t bytesSent = 0);
  ~HeldAnswer();
  HeldAnswer(const HeldAnswer&) = delete;
  HeldAnswer& operator=(const HeldAnswer&) = delete;

  // Not before the client has taken all that was sent.
  static bool IsDeclared(Ports ports, int64_t bytesReceived);

 private:
  const Ports ports;
  const int64_t bytesSent;
};
}  // namespace platform
