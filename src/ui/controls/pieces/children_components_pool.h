#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "foundation/log/logger_helper.h"
#include "platform/core/delegate.h"

// Lends objects, mostly lists of components that the borrower fills anew each time. It lives longer than any
// loan.
template <class T> class ChildrenComponentsPool {
 public:
  // Either action may be null.
  ChildrenComponentsPool(platform::Action<T&> actionOnGet, platform::Action<T&> actionOnRelease)
      : actionOnGet(std::move(actionOnGet)), actionOnRelease(std::move(actionOnRelease)) {}

  // The one released last, or else a new one.
  T& Get() {
    if (idle.empty()) idle.push_back(all.emplace_back(std::make_unique<T>()).get());
    T& element = *idle.back();
    idle.pop_back();
    actionOnGet(element);
    return element;
  }

  // One that is here already is logged and stays as it is.
  void Release(T& element) {
    if (std::ranges::find(idle, &element) != idle.end()) {
      LoggerHelper::Error("Internal error. Trying to destroy object that is already released to pool.");
      return;
    }
    actionOnRelease(element);
    idle.push_back(&element);
  }

  size_t CountAll() const { return all.size(); }  // made so far
  size_t CountActive() const { return all.size() - idle.size(); }
  size_t CountInactive() const { return idle.size(); }

 private:
  const platform::Action<T&> actionOnGet, actionOnRelease;
  std::vector<std::unique_ptr<T>> all;
  std::vector<T*> idle;
};

// Keeps the memory of searches for one kind of component. There is one pool of each kind:
//   auto& pool = platform::Singleton<ComponentListPool<Graphic>>();
template <class Kind>
struct ComponentListPool : ChildrenComponentsPool<std::vector<platform::Ref<Kind>>> {
  using List = std::vector<platform::Ref<Kind>>;
  ComponentListPool()
      : ChildrenComponentsPool<List>(nullptr,
                                     platform::Action<List&>::Unowned([](List& list) { list.clear(); })) {}
};
