#include "engine/core/entity/entity_property_manager.h"

#include <utility>

void EntityPropertyManager::AddEventListener(EntityId entity, std::string_view property, VOID_VOID listener) {
  if (entity) router[*entity][std::string(property)].Add(std::move(listener));
}

// What the leaver has captured may use the manager as it goes, so `before` holds it until the end.
void EntityPropertyManager::RemoveEventListener(EntityId entity, std::string_view property,
                                                const VOID_VOID& listener) {
  platform::Event<>* event = Find(entity, property);
  if (!event) return;
  const platform::Event<> before = *event;
  event->Remove(listener);
  if (event->Count() == 0) router[*entity].erase(std::string(property));
}

void EntityPropertyManager::TriggerEvent(EntityId entity, std::string_view property) {
  if (const platform::Event<>* event = Find(entity, property)) event->RaiseUnguarded();
}

void EntityPropertyManager::OnDestroyEntity(EntityId entity) {
  if (entity) router.extract(*entity);  // the listeners die only once the map is whole again
}

platform::Event<>* EntityPropertyManager::Find(EntityId entity, std::string_view property) {
  const auto properties = entity ? router.find(*entity) : router.end();
  if (properties == router.end()) return nullptr;
  const auto found = properties->second.find(property);
  return found == properties->second.end() ? nullptr : &found->second;
}
