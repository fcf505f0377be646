#pragma once

#include <cstdint>
#include <set>

#include "platform/core/object.h"
#include "platform/core/singleton.h"

class ACTActor;
class ActorDeathController;
class EntityCreature;

// The last road of a body: it lies, sinks into the ground and is taken away. All waits run on real time.
class ActorDeathBase {
 public:
  struct Times {
    float sink;     // seconds until it sinks
    float destroy;  // and from then on until it is taken away
  };
  struct Settings {
    Times monster{0, 2};  // of those who fly when they are struck down
    Times other{11, 5};
    Times special{0, 0};
    std::set<int32_t> SpecialMonsters;
  };
  static Settings& Shared() { return platform::Singleton<Settings>(); }
  // Reads the settings from the global parameters, whenever the player enters the world.
  static void Init();
  // True for a monster that flies when it is struck down.
  static bool FliesOff(const EntityCreature& creature);

  explicit ActorDeathBase(ActorDeathController& controller);
  virtual ~ActorDeathBase() = default;

  // Once a frame.
  void Update();
  // Ends the waits of the body, unless they have yet to begin.
  void Hurry() { destroyDue = 0; }
  // The creature lives again.
  virtual void OnRelive();

  bool canRelease = true;  // in the end, into the pool

 protected:
  virtual void OnUpdate() {}
  // The body lies, and nobody runs into it any more.
  virtual void OnEnterDisappear();
  virtual float GetDestroyDuration() const { return times.sink + times.destroy; }

  ActorDeathController& controller;
  const platform::Ref<ACTActor> actor;
  const Times times;

 private:
  bool hasBegun = false;
  double sinkDue, destroyDue;  // real time
};
