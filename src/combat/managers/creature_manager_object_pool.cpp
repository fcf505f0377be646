#include "combat/managers/creature_manager_object_pool.h"

#include <algorithm>

#include "foundation/log/logger_helper.h"
#include "platform/core/singleton.h"

using platform::Singleton;

PooledManager* CreatureManagerObjectPool::TakeIdle(std::type_index kind) {
  std::deque<PooledManager*>& idle = Singleton<Kinds>()[kind].idle;
  if (idle.empty()) return nullptr;
  PooledManager* const manager = idle.front();
  idle.pop_front();
  manager->isIdle = false;
  return manager;
}

PooledManager& CreatureManagerObjectPool::Add(std::unique_ptr<PooledManager> manager) {
  PooledManager& added = *manager;
  Singleton<Kinds>()[typeid(added)].all.push_back(std::move(manager));
  return added;
}

void CreatureManagerObjectPool::Release(PooledManager& manager) {
  if (manager.isIdle) return LoggerHelper::Error("a creature's manager was released twice");
  manager.Release();
  manager.isIdle = true;
  Singleton<Kinds>()[typeid(manager)].idle.push_back(&manager);
}

void CreatureManagerObjectPool::ClearAllData() {
  for (auto& [type, kind] : Singleton<Kinds>()) {
    kind.idle.clear();
    const auto idle = std::ranges::stable_partition(kind.all, [](const auto& one) { return !one->isIdle; });
    for (auto& manager : idle) platform::Retire(std::move(manager));  // any may be in the midst of a call
    kind.all.erase(idle.begin(), idle.end());
  }
}
