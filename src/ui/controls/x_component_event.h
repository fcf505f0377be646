#pragma once

#include <string_view>
#include <utility>

#include "platform/core/event.h"

namespace ui {
// Logs the refusal of a listener, which is named "Panel::OnClick".
void WarnOfDuplicate(std::string_view listener);
// The same, but only in the editor on Windows.
void WarnOfDuplicateInEditor(std::string_view listener);
}  // namespace ui

// The event of a widget. It accepts each listener once.
template <class... Args> class XComponentEvent : private platform::Event<Args...> {
 public:
  using Base = platform::Event<Args...>;
  using typename Base::Listener;
  using Base::Count, Base::Raise;

  // Refuses one that it has already, with a warning.
  void AddListener(Listener listener) {
    if (!Base::Has(listener)) return Base::Add(std::move(listener));
    constexpr auto Warn = sizeof...(Args) > 0 ? ui::WarnOfDuplicate : ui::WarnOfDuplicateInEditor;
    Warn(listener.Name());
  }
  void RemoveListener(const Listener& listener) { Base::Remove(listener); }
  void RemoveAllListeners() { Base::RemoveAll(); }

  // `changed.AddListener<&Panel::OnChanged>(this)`
  template <auto Method, class T> void AddListener(T* target) {
    AddListener(Listener::template Of<Method>(target));
  }
  template <auto Method, class T> void RemoveListener(T* target) {
    RemoveListener(Listener::template Of<Method>(target));
  }
};
