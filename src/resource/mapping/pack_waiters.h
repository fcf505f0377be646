#pragma once

#include <deque>
#include <vector>

#include "platform/core/event.h"
#include "platform/core/singleton.h"

// Raised when a pack has come and been unpacked. Who waits for an asset of it looks again.
struct PackCame : platform::Event<> {
  static PackCame& Instance() { return platform::Singleton<PackCame>(); }
};

// The requests for models that are missing (`ResourceMappingManager::IsMissing`). When a pack has come, all
// go back to the end of their queue. A `Request` has its callback in `take`.
template <class Request> class PackWaiters final : public platform::Object {
 public:
  explicit PackWaiters(std::deque<Request>& queue) : queue(queue) {
    PackCame::Instance().Add<&PackWaiters::GoBack>(this);
  }

  void Add(const Request& request) {
    std::erase_if(waiting, [](const Request& known) { return !known.take; });
    waiting.push_back(request);
  }
  void Clear() { waiting.clear(); }

 private:
  void GoBack() {
    queue.insert(queue.end(), waiting.begin(), waiting.end());
    waiting.clear();
  }

  std::deque<Request>& queue;
  std::vector<Request> waiting;
};
