#pragma once

#include <cstddef>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/events/event_listener.h"

// A channel of the bus: the listeners of one name, the oldest first.
class GameEventBase {
 public:
  virtual ~GameEventBase() = default;

  const std::string& GetName() const { return name; }
  // Listeners whose target is gone count until they are dropped.
  size_t GetListenerCount() const { return listeners.size(); }

  // Leaves the channel without name and listeners.
  void Reset();

 protected:
  explicit GameEventBase(std::string_view name) : name(name) {}

  // A listener that is there already is refused with a warning.
  void AddEventListener(std::unique_ptr<foundation::EventListener> listener);
  void RemoveEventListener(const foundation::EventListener& listener);

  std::string name;
  std::vector<std::unique_ptr<foundation::EventListener>> listeners;
  bool mayHoldGone = false;

 private:
  friend class EventController;

  // Pools or frees the emptied channel, which `self` owns.
  virtual void Release(std::unique_ptr<GameEventBase> self) = 0;

  void DropGone();
  void Erase(size_t place);

  int visits = 0;                           // triggers and removals under way
  std::unique_ptr<GameEventBase> unlisted;  // itself, from the loss of its name to the end of the last visit
};
