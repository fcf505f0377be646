#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/events/game_event_base.h"
#include "platform/core/singleton.h"

template <class... Types> class GameEventPool;

// The channel of an event with these argument types, each a `foundation::EventArgument`.
template <class... Types> class GameEvent final : public GameEventBase {
 public:
  explicit GameEvent(std::string_view name) : GameEventBase(name) {}

  // From its pool, if the bus keeps one for these types.
  static std::unique_ptr<GameEvent> Make(std::string_view name) {
    if constexpr (IsPooled) {
      return GameEventPool<Types...>::Get(name);
    } else {
      return std::make_unique<GameEvent>(name);
    }
  }

  template <class... Params> void AddEventListener(platform::Action<Params...> listener) {
    std::unique_ptr<Listener> added =
        std::make_unique<foundation::ActionListener<Params...>>(std::move(listener));
    GameEventBase::AddEventListener(std::move(added));
  }
  template <class... Params> void RemoveEventListener(const platform::Action<Params...>& listener) {
    GameEventBase::RemoveEventListener(foundation::ActionListener<Params...>(listener));
  }

  // Walks the live list by position. An exception of a listener goes to the caller.
  void Invoke(foundation::EventValue<Types>... values) {
    for (size_t place = 0; place < listeners.size(); ++place) {
      if (!static_cast<const Listener&>(*listeners[place]).Hear(values...)) mayHoldGone = true;
    }
  }

 private:
  friend class GameEventPool<Types...>;
  using Listener = foundation::ListenerOf<Types...>;

  static constexpr bool IsPooled =
      foundation::OneOf<GameEvent, GameEvent<>, GameEvent<int32_t>, GameEvent<std::string>>;

  void Release([[maybe_unused]] std::unique_ptr<GameEventBase> self) override {
    if constexpr (IsPooled) {
      GameEventPool<Types...>::Recycle(std::unique_ptr<GameEvent>(static_cast<GameEvent*>(self.release())));
    }
  }
};

// Spare channels. The pool is never trimmed.
template <class... Types> class GameEventPool {
 public:
  using Channel = GameEvent<Types...>;

  // The one recycled last, or a new one.
  static std::unique_ptr<Channel> Get(std::string_view name) {
    auto& spares = platform::Singleton<GameEventPool>().spares;
    if (spares.empty()) return std::make_unique<Channel>(name);
    std::unique_ptr<Channel> channel = std::move(spares.back());
    spares.pop_back();
    channel->name = name;
    return channel;
  }

  static void Recycle(std::unique_ptr<Channel> channel) {
    channel->Reset();
    platform::Singleton<GameEventPool>().spares.push_back(std::move(channel));
  }

 private:
  std::vector<std::unique_ptr<Channel>> spares;
};
