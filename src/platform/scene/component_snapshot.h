#pragma once

#include <cstddef>
#include <vector>

#include "platform/core/singleton.h"

namespace platform {
class Component;

// A list of components to call while their hooks change the scene. The pointers stay good, since memory goes
// only at the end of the frame. Snapshots nest like the calls that take them and share one stack, so none
// allocates.
class ComponentSnapshot {
 public:
  ComponentSnapshot() = default;
  ~ComponentSnapshot() { stack.resize(begin); }
  ComponentSnapshot(const ComponentSnapshot&) = delete;

  // Components may be added only before the first hook runs.
  void Add(Component& component) { stack.push_back(&component); }

  template <class Visitor> void ForEach(Visitor visit) const {
    for (size_t i = begin, end = stack.size(); i < end; ++i) visit(*stack[i]);
  }

 private:
  struct Stack : std::vector<Component*> {};

  Stack& stack = Singleton<Stack>();
  const size_t begin = stack.size();
};
}  // namespace platform
