#pragma once

#include <cstdint>

namespace platform {
// A connection on the loopback.
struct Ports {
  uint16_t client = 0;
  uint16_t server = 0;
  bool operator==(const Ports&) const = default;
};

// By this a server in the same process declares, for as long as it lives, that it keeps an answer back on
// purpose. `Mailbox::Settle` passes over whoever waits for it. It belongs to no world, and to any thread.
class HeldAnswer {
 public:
  explicit HeldAnswer(Ports ports);
  ~HeldAnswer();
  HeldAnswer(const HeldAnswer&) = delete;
  HeldAnswer& operator=(const HeldAnswer&) = delete;

  static bool IsDeclared(Ports ports);

 private:
  const Ports ports;
};
}  // namespace platform
