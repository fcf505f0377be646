#pragma once

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/event.h"

namespace ui {
// Logs the refusal of a listener, which is named "Panel::OnClick".
void WarnOfDuplicate(std::string_view listener);
// The same, but only in the editor on Windows.
void WarnOfDuplicateInEditor(std::string_view listener);
}  // namespace ui

// The event of a widget. It accepts each listener once.
template <class... Args> class XComponentEvent {
 public:
  using Listener = platform::Action<Args...>;

  // Refuses one that it has already, with a warning.
  void AddListener(Listener listener) {
    constexpr auto Warn = sizeof...(Args) > 0 ? ui::WarnOfDuplicate : ui::WarnOfDuplicateInEditor;
    if (std::ranges::find(accepted, listener) != accepted.end()) return Warn(listener.Name());
    std::erase_if(accepted, [](const Listener& known) { return !known; });  // whose target is gone
    accepted.push_back(listener);
    event.Add(std::move(listener));
  }
  void RemoveListener(const Listener& listener) {
    std::erase(accepted, listener);
    event.Remove(listener);
  }
  void RemoveAllListeners() {
    accepted.clear();
    event.RemoveAll();
  }

  // `changed.AddListener<&Panel::OnChanged>(this)`
  template <auto Method, class T> void AddListener(T* target) {
    AddListener(Listener::template Of<Method>(target));
  }
  template <auto Method, class T> void RemoveListener(T* target) {
    RemoveListener(Listener::template Of<Method>(target));
  }

  // A listener that fails is logged, and the next one hears it all the same.
  void Raise(Args... args) const { event.Raise(args...); }

 private:
  platform::Event<Args...> event;
  std::vector<Listener> accepted;  // the event does not tell whom it has
};
