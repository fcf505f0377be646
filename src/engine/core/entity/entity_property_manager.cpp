#include "engine/core/entity/entity_property_manager.h"

#include <utility>

#include "net/entity/entity.h"

void EntityPropertyManager::AddEventListener(Watched entity, std::string_view property, VOID_VOID listener) {
  if (entity) router[entity->id][std::string(property)].Add(std::move(listener));
}

// The end of what a listener has captured may lead back here, so `before` keeps that until the list is whole.
void EntityPropertyManager::RemoveEventListener(Watched entity, std::string_view property,
                                                const VOID_VOID& listener) {
  platform::Event<>* event = Find(entity, property);
  if (!event) return;
  const platform::Event<> before = *event;
  event->Remove(listener);
  if (event->Count() == 0) router[entity->id].erase(std::string(property));
}

void EntityPropertyManager::TriggerEvent(Watched entity, std::string_view property) {
  if (const platform::Event<>* event = Find(entity, property)) event->RaiseUnguarded();
}

void EntityPropertyManager::OnDestroyEntity(Watched entity) {
  if (entity) router.extract(entity->id);  // the listeners die only once the map is whole again
}

platform::Event<>* EntityPropertyManager::Find(Watched entity, std::string_view property) {
  const auto properties = entity ? router.find(entity->id) : router.end();
  if (properties == router.end()) return nullptr;
  const auto found = properties->second.find(property);
  return found == properties->second.end() ? nullptr : &found->second;
}
