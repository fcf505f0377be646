/*
 * Keeps one list of the living `HeldAnswer` objects for the whole process, changed and searched
 * under one mutex.
 */
#include "platform/net/held_answer.h"

#include <algorithm>
#include <mutex>
#include <vector>

namespace platform {
namespace {
// No singleton: a server outlives its clients.
constinit std::mutex mutex;
constinit std::vector<const HeldAnswer*> declared;
}  // namespace

HeldAnswer::HeldAnswer(Ports ports, int64_t bytesSent) : ports(ports), bytesSent(bytesSent) {
  const std::lock_guard lock(mutex);
  declared.push_back(this);
}

HeldAnswer::~HeldAnswer() {
  const std::lock_guard lock(mutex);
  std::erase(declared, this);
}

bool HeldAnswer::IsDeclared(Ports ports, int64_t bytesReceived) {
  const std::lock_guard lock(mutex);
  return std::ranges::any_of(declared, [&](const HeldAnswer* held) {
    // With 100 bytes sent, a client that has 60 is not held back yet: 40 are still on their way.
    return held->ports == ports && held->bytesSent <= bytesReceived;
  });
}
}  // namespace platform
