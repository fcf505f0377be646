#pragma once

#include <cstdint>
#include <string_view>

#include "platform/core/object.h"

class EntityCreature;

// A helper that creatures take from `CreatureManagerObjectPool`, such as the one that moves them. A manager
// serves one creature after the other, and begins with each as new.
class PooledManager : public platform::Object {
 public:
  virtual void SetOwner(EntityCreature& creature);
  // Ends all that it did for its owner, and forgets it.
  virtual void Release();

  platform::Ref<EntityCreature> owner;  // null while nobody needs it

  // The time that a manager serves one owner. Whatever it calls may end that time, since any script may take
  // the creature out of the world. Then the manager may even serve another one already.
  //   const Stay stay(*this);
  //   callback();
  //   if (!stay) return;
  class Stay {
   public:
    explicit Stay(const PooledManager& manager) : manager(manager), number(manager.stays) {}
    explicit operator bool() const { return manager && manager->stays == number; }

   private:
    platform::Ref<const PooledManager> manager;
    uint32_t number;
  };

 protected:
  // Lets `Update` run in each frame as long as `isLooping` is on. All managers of a kind give the same name.
  void StartLooping(std::string_view updateName);
  bool isLooping = false;

 private:
  friend class CreatureManagerObjectPool;

  virtual void Update() {}
  void Step();

  uint32_t stays = 0;         // that are over
  bool isRegistered = false;  // once in its life
  bool isIdle = false;        // in the pool
};
