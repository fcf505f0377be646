#pragma once

#include <memory>
#include <vector>

#include "act/actor/actor_guest.h"
#include "combat/data/skill_event_data.h"
#include "combat/death/actor_death_hit_fly.h"

class EntityCreature;

// Sees to what becomes of a creature's model when it dies. The creature puts one on its model, or the model
// brings one along, with effects for its first creature.
//
// Of all models with one there are never many more than ten: the oldest bodies go sooner then.
class ActorDeathController final : public ActorGuest {
 public:
  // The body sinks and is taken away later, is gone when others begin to sink, or with `None` at once.
  enum class DisappearType { None = -1, Sink = 0, Directly = 1 };

  void SetEntityInfo(platform::Ref<EntityCreature> newCreature) { creature = newCreature; }
  platform::Ref<EntityCreature> GetCreature() const { return creature; }

  // It falls where it stands, unless it is dying already.
  void OnDeath();
  // It flies off. That takes the place of another death.
  void MoveByMovement(const HitFlight& flight);
  void OnRelive();

  // The creature lets its model go. One that is dying is taken away later.
  void DestroyActor(bool canRelease);
  // Takes the model away, into the pool or for good. Its creature forgets it first.
  void RemoveBody(bool canRelease);

  // All bodies, in the middle of their deaths.
  static void DestroyAllDeadBody();

  DisappearType disappearType = DisappearType::Sink;
  float flyingTime = 0;                      // seconds longer that one lies who flies off
  std::vector<SkillEventData> effectEvents;  // as the body begins to disappear

 private:
  void OnCreated() override;
  void OnFrame() override;

  void Begin(std::unique_ptr<ActorDeathBase> newDeath);
  static void CheckDeathBodyLimit();

  bool isHurried = false;                 // and counts no more
  std::unique_ptr<ActorDeathBase> death;  // null while it lives
  platform::Ref<EntityCreature> creature;
};
