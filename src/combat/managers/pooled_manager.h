#pragma once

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

 protected:
  // Lets `Update` run in each frame as long as `isLooping` is on. All managers of a kind give the same name.
  void StartLooping(std::string_view updateName);
  bool isLooping = false;

 private:
  friend class CreatureManagerObjectPool;

  virtual void Update() {}
  void Step();

  bool isRegistered = false;  // once in its life
  bool isIdle = false;        // in the pool
};
