#pragma once

#include <memory>
#include <queue>

// Keeps what nobody needs for the next one who does. Who takes one owns it, and so can give it back only
// once.
template <class T> class ObjectQueue {
 public:
  // The one that has waited longest, or a new one.
  std::unique_ptr<T> Take() {
    if (idle.empty()) return std::make_unique<T>();
    std::unique_ptr<T> taken = std::move(idle.front());
    idle.pop();
    return taken;
  }
  void GiveBack(std::unique_ptr<T> object) { idle.push(std::move(object)); }

 private:
  std::queue<std::unique_ptr<T>> idle;
};
