#pragma once

#include <string_view>

#include "platform/types/type_registry.h"
#include "ui/lists/script_event.h"

namespace ui {
// Lets scripts hear a `ScriptEvent` of these arguments. Whoever calls it includes platform/script/binding.h.
template <class... Args> void RegisterEvent(platform::TypeRegistry& types, std::string_view name) {
  using Event = ScriptEvent<Args...>;
  using Listener = platform::Action<Args...>;
  types.Add<Event, platform::Object>(name)
      .Method("AddListener", [](Event& event, Listener listener) { event.AddListener(listener); })
      .Method("RemoveListener", [](Event& event, Listener listener) { event.RemoveListener(listener); })
      .Method("RemoveAllListeners", [](Event& event) { event.RemoveAllListeners(); });
}
}  // namespace ui
