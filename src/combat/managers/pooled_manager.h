#pragma once

#include <cstdint>
#include <string_view>

#include "platform/core/object.h"

class EntityCreature;

// One of the helpers that creatures take from `CreatureManagerObjectPool`, such as the one that moves them.
// It serves one after the other, and begins with each as new.
class PooledManager : public platform::Object {
 public:
  virtual void SetOwner(EntityCreature& creature);
  // Ends all that it did for its owner, and forgets it.
  virtual void Release();

  platform::Ref<EntityCreature> owner;  // null while nobody needs it

  // The time that a manager serves one owner. Whatever it calls may end that, since any script may take its
  // creature out of the world; by then it may even serve another.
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
