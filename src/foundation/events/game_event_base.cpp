#include "foundation/events/game_event_base.h"

#include <algorithm>
#include <utility>

#include "foundation/log/logger_helper.h"

using foundation::EventListener;

namespace {
void WarnOfDuplicate(std::string_view event, const EventListener& listener) {
  const std::string function = listener.Name();
  const size_t classEnd = listener.HasTarget() ? function.rfind("::") : function.npos;
  const std::string target = classEnd == function.npos ? "" : function.substr(0, classEnd);
  LoggerHelper::Warning("重复添加事件监听  EventType: {0} EventTarget: {1} EventListener: {2}", event, target,
                        function);
}
}  // namespace

void GameEventBase::Reset() {
  name.clear();
  listeners.clear();
  mayHoldGone = false;
}

void GameEventBase::AddEventListener(std::unique_ptr<EventListener> listener) {
  if (std::ranges::any_of(listeners, [&](const auto& known) { return known->Equals(*listener); })) {
    WarnOfDuplicate(name, *listener);
    return;
  }
  listeners.push_back(std::move(listener));
}

void GameEventBase::RemoveEventListener(const EventListener& listener) {
  const auto found =
      std::ranges::find_if(listeners, [&](const auto& known) { return known->Equals(listener); });
  if (found != listeners.end()) Erase(found - listeners.begin());
}

void GameEventBase::DropGone() {
  for (size_t place = 0; place < listeners.size();) {
    if (listeners[place]->IsGone()) {
      Erase(place);
    } else {
      ++place;
    }
  }
  mayHoldGone = false;
}

// The leaver dies only when the list is whole again: what it has captured may use the bus as it goes.
void GameEventBase::Erase(size_t place) {
  const std::unique_ptr<EventListener> leaver = std::move(listeners[place]);
  listeners.erase(listeners.begin() + place);
}
