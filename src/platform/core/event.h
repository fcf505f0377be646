#pragma once

#include <algorithm>
#include <cstddef>
#include <utility>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/core/engine_log.h"

namespace platform {
// Calls its listeners in the order of adding. A raise keeps the list that it began with: who is added
// meanwhile waits for the next, who is removed still hears it, and the event itself may be freed. A listener
// whose target is gone is passed over and dropped. Main thread only.
template <class... Args> class Event {
 public:
  using Listener = Delegate<void(Args...)>;

  void Add(Listener listener) {
    List& list = Edit();
    list.listeners.push_back(std::move(listener));
    list.DropGone();
  }
  // Of several equal listeners the youngest goes.
  void Remove(const Listener& listener) {
    for (size_t place = share.list ? share.list->listeners.size() : 0; place-- > 0;) {
      if (share.list->listeners[place] == listener) return Edit().Erase(place);
    }
  }
  void RemoveAll() { share = Share(); }

  bool Has(const Listener& listener) const {
    return share.list && std::ranges::find(share.list->listeners, listener) != share.list->listeners.end();
  }

  // `changed.Add<&Panel::OnChanged>(this)`
  template <auto Method, class T> void Add(T* target) { Add(Listener::template Of<Method>(target)); }
  template <auto Method, class T> void Remove(T* target) { Remove(Listener::template Of<Method>(target)); }

  // An exception of a listener is logged, and the next one is called.
  void Raise(Args... args) const {
    Walk([&](const Listener& listener) {
      RunLogged([&] { return listener.Name(); }, [&] { listener(args...); });
    });
  }
  // An exception of a listener ends the raise and goes to the caller.
  void RaiseUnguarded(Args... args) const {
    Walk([&](const Listener& listener) { listener(args...); });
  }

  // The number of listeners, without those whose target is gone.
  size_t Count() const {
    if (!share.list) return 0;
    return std::ranges::count_if(share.list->listeners, [](const Listener& known) { return bool(known); });
  }

 private:
  struct List {
    // A leaver dies only when the list is whole again: what it has captured may use the event as it goes.
    void Erase(size_t place) {
      const Listener leaver = std::move(listeners[place]);
      listeners.erase(listeners.begin() + place);
    }
    [[gnu::noinline]] void DropGone() {
      std::vector<Listener> leavers;
      for (Listener& listener : listeners) {
        if (!listener) leavers.push_back(std::move(listener));
      }
      std::erase(listeners, Listener());
    }

    std::vector<Listener> listeners;
    int shares = 1;
  };

  // Like a `shared_ptr`, whose atomic count would cost as much as all the rest of a raise.
  struct Share {
    Share() = default;
    explicit Share(std::vector<Listener> listeners) : list(new List{std::move(listeners)}) {}
    Share(const Share& other) : list(other.list) {
      if (list) ++list->shares;
    }
    Share& operator=(Share other) {
      std::swap(list, other.list);
      return *this;
    }
    ~Share() {
      if (list && --list->shares == 0) Free(std::exchange(list, nullptr));
    }
    [[gnu::noinline]] static void Free(List* list) { delete list; }

    List* list = nullptr;
  };

  // After the first call the event may be gone: only the list is touched.
  template <class Call> void Walk(Call call) const {
    if (!share.list) return;
    const bool isOnlyWalk = share.list->shares == 1;
    const Share present = share;
    bool metGone = false;
    for (const Listener& listener : present.list->listeners) {
      if (listener) [[likely]] {
        call(listener);
      } else {
        metGone = true;
      }
    }
    if (metGone && isOnlyWalk) present.list->DropGone();
  }

  List& Edit() {
    if (!share.list) share = Share(std::vector<Listener>());
    if (share.list->shares > 1) share = Share(share.list->listeners);
    return *share.list;
  }

  Share share;
};
}  // namespace platform
