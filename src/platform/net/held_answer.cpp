#include "platform/net/held_answer.h"

#include <algorithm>
#include <mutex>
#include <vector>

namespace platform {
namespace {
// No singleton: a server outlives its clients.
constinit std::mutex mutex;
constinit std::vector<Ports> declared;
}  // namespace

HeldAnswer::HeldAnswer(Ports ports) : ports(ports) {
  const std::lock_guard lock(mutex);
  declared.push_back(ports);
}

HeldAnswer::~HeldAnswer() {
  const std::lock_guard lock(mutex);
  declared.erase(std::ranges::find(declared, ports));
}

bool HeldAnswer::IsDeclared(Ports ports) {
  const std::lock_guard lock(mutex);
  return std::ranges::find(declared, ports) != declared.end();
}
}  // namespace platform
