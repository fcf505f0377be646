#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>

#include "platform/core/event.h"
#include "platform/core/singleton.h"

class Entity;

// Tells the listeners of one attribute of one entity that it was set. Without an entity nothing happens. Main
// thread only.
//   EntityPropertyManager::Instance().AddEventListener<&Bar::OnHp>(entity, "hp", this);
class EntityPropertyManager {
 public:
  using VOID_VOID = platform::Action<>;
  using Watched = platform::Ref<const Entity>;

  static EntityPropertyManager& Instance() { return platform::Singleton<EntityPropertyManager>(); }

  // A listener that is added twice is called twice.
  void AddEventListener(Watched entity, std::string_view property, VOID_VOID listener);
  template <auto Method, class T>
  void AddEventListener(Watched entity, std::string_view property, T* target) {
    AddEventListener(entity, property, VOID_VOID::Of<Method>(target));
  }

  // Of several equal listeners the last one goes.
  void RemoveEventListener(Watched entity, std::string_view property, const VOID_VOID& listener);
  template <auto Method, class T>
  void RemoveEventListener(Watched entity, std::string_view property, T* target) {
    RemoveEventListener(entity, property, VOID_VOID::Of<Method>(target));
  }

  // Calls the listeners as they stand now, the oldest first. An exception of one ends the trigger and goes to
  // the caller.
  void TriggerEvent(Watched entity, std::string_view property);

  void OnDestroyEntity(Watched entity);

 private:
  using Properties = std::map<std::string, platform::Event<>, std::less<>>;

  platform::Event<>* Find(Watched entity, std::string_view property);

  std::unordered_map<uint32_t, Properties> router;
};
