#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <utility>

#include "foundation/events/game_event.h"

// The router behind `EventDispatcher`, where the rules are told. A name has a channel while it has listeners.
class EventController {
 public:
  // Each key views the name of its channel.
  using Router = std::unordered_map<std::string_view, std::unique_ptr<GameEventBase>>;

  template <class... Params>
  void AddEventListener(std::string_view name, platform::Action<Params...> listener) {
    GameEventBase* channel = FindLiving(name);
    if (!channel) channel = Enter(Channel<Params...>::Make(name));
    Checked<Params...>(*channel).AddEventListener(std::move(listener));
  }

  template <class... Params>
  void RemoveEventListener(std::string_view name, const platform::Action<Params...>& listener) {
    GameEventBase* channel = FindLiving(name);
    if (!channel) return;
    const Visit visit(*this, *channel);
    Checked<Params...>(*channel).RemoveEventListener(listener);
  }

  template <class... Values> void TriggerEvent(std::string_view name, const Values&... values) {
    GameEventBase* channel = Find(name);
    if (channel && typeid(*channel) != typeid(Channel<Values...>)) channel = FindLiving(name);
    if (!channel) return;
    const Visit visit(*this, *channel);
    try {
      Checked<Values...>(*channel).Invoke(values...);
    } catch (...) {
      LogCurrentException();
    }
  }

  void MarkAsPermanent(std::string_view name) { permanentNames.emplace(name); }
  void Cleanup();

  bool ContainsEvent(std::string_view name) const { return router.contains(name); }
  const Router& TheRouter() const { return router; }

 private:
  template <class... Ts> using Channel = GameEvent<foundation::EventArgument<Ts>...>;

  // Keeps a channel from being pooled or freed while foreign code runs, and tidies up after that code.
  class Visit {
   public:
    Visit(EventController& controller, GameEventBase& channel) : controller(controller), channel(channel) {
      ++channel.visits;
    }
    Visit(const Visit&) = delete;
    ~Visit() { controller.Leave(channel); }

   private:
    EventController& controller;
    GameEventBase& channel;
  };

  template <class... Ts> static Channel<Ts...>& Checked(GameEventBase& channel) {
    if (typeid(channel) != typeid(Channel<Ts...>)) RaiseMismatch();
    return static_cast<Channel<Ts...>&>(channel);
  }
  [[noreturn]] static void RaiseMismatch();
  static void LogCurrentException();

  GameEventBase* Find(std::string_view name) const;
  // First drops the listeners whose target is gone, which may free the name.
  GameEventBase* FindLiving(std::string_view name);
  GameEventBase* Enter(std::unique_ptr<GameEventBase> channel);
  void Unlist(GameEventBase& channel);
  void Leave(GameEventBase& channel);

  Router router;
  std::set<std::string, std::less<>> permanentNames;
};
