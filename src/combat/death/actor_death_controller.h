#pragma once

#include <memory>
#include <vector>

#include "act/actor/actor_guest.h"
#include "combat/data/skill_event_data.h"
#include "combat/death/actor_death_hit_fly.h"

class EntityCreature;

// Sees to what becomes of a creature's model when the creature dies. It is a component that the creature puts
// on its model, or that the model brings along, with effects for its first creature.
//
// There are never many more than ten such models: the oldest bodies go sooner then.
class ActorDeathController final : public ActorGuest {
 public:
  // The body sinks and is taken away later, is gone when others begin to sink, or with `None` at once.
  enum class DisappearType { None = -1, Sink = 0, Directly = 1 };

  void SetEntityInfo(platform::Ref<EntityCreature> newCreature) { creature = newCreature; }
  platform::Ref<EntityCreature> GetCreature() const { return creature; }

  // The creature falls where it stands, unless it is dying already.
  void OnDeath();
  // The creature flies off, also if it is dying already.
  void MoveByMovement(const HitFlight& flight);
  void OnRelive();

  // The creature lets its model go. That of a dying creature is taken away later.
  void DestroyActor(bool canRelease);
  // Takes the model away, into the pool or for good. Its creature forgets it first.
  void RemoveBody(bool canRelease);

  // Takes all bodies away, also in the middle of their deaths.
  static void DestroyAllDeadBody();

  DisappearType disappearType = DisappearType::Sink;
  float flyingTime = 0;                      // a body that flies off lies so many seconds longer
  std::vector<SkillEventData> effectEvents;  // play as the body begins to disappear

 private:
  void OnCreated() override;
  void OnFrame() override;

  void Begin(std::unique_ptr<ActorDeathBase> newDeath);
  static void CheckDeathBodyLimit();

  bool isHurried = false;                 // it has to go soon, and doesn't count any more
  std::unique_ptr<ActorDeathBase> death;  // null while the creature lives
  platform::Ref<EntityCreature> creature;
};
