#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

#include "combat/spawn/spawn_manager.h"
#include "combat/spawn/trap_data.h"

// Lets a trap lie in wait. Whoever it is meant for and touches the cylinder above it gets its buffs, and it
// casts at him. When its time is over, the trap casts once more, and is gone soon after.
class TrapManager final : public SpawnManager {
 public:
  void SetOwner(EntityCreature& creature) override;
  void Release() override;

 private:
  // Somebody inside the trap.
  struct TriggerTargetData {
    double startTime = 0;                      // when he stepped in
    std::unordered_map<int32_t, double> next;  // the next turn of each skill that has had one, by its time
  };

  void Update() override;
  void PlaySkill(int32_t skill, uint32_t targetId) override;
  void LookAround();
  void ForgetAbsent();

  bool IsTarget(const EntityCreature& creature) const;
  bool IsInTrap(const EntityCreature& creature) const;
  void EnterTrap(EntityCreature& creature);
  void InTrap(const EntityCreature& creature);
  void ExitTrap(EntityCreature& creature);
  // Calls `change` for those buffs of a list whose chance comes up.
  template <class Buffs, class Change>
  void ChangeBuffs(const Buffs& buffs, EntityCreature& creature, const Change& change);

  int32_t SkillAt(TrapData::Moment moment) const;

  std::shared_ptr<const TrapData> data;
  double lastLook = 0, armedTime = 0, endTime = 0;  // real time, in seconds
  bool hasCaught = false;                           // somebody, at any time
  bool isOver = false;
  std::unordered_map<uint32_t, TriggerTargetData> inside;  // by their ids
};
