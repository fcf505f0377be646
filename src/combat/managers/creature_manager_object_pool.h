#pragma once

#include <concepts>
#include <deque>
#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "combat/managers/pooled_manager.h"

// Keeps idle managers for the next creature that comes into the world.
//   moveManager = CreatureManagerObjectPool::Create<MoveManager>(*this);
class CreatureManagerObjectPool {
 public:
  // The manager that has been idle longest, or a new one. It is the creature's own until it is released.
  template <std::derived_from<PooledManager> Manager> static Manager& Create(EntityCreature& owner) {
    PooledManager* idle = TakeIdle(typeid(Manager));
    if (!idle) idle = &Add(std::make_unique<Manager>());
    idle->SetOwner(owner);
    return static_cast<Manager&>(*idle);
  }
  // Whoever held the manager must forget it. A second release is logged, and changes nothing.
  static void Release(PooledManager& manager);

  // Destroys all idle managers.
  static void ClearAllData();

 private:
  struct Kind {
    std::vector<std::unique_ptr<PooledManager>> all;
    std::deque<PooledManager*> idle;  // the first to come is the first to go
  };
  struct Kinds : std::unordered_map<std::type_index, Kind> {};

  static PooledManager* TakeIdle(std::type_index kind);
  static PooledManager& Add(std::unique_ptr<PooledManager> manager);
};
