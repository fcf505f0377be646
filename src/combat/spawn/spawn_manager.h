#pragma once

#include <cstdint>
#include <set>

#include "combat/managers/pooled_manager.h"
#include "platform/data/ordered_map.h"

// The life of what an action has left behind: a trap, or something thrown. Any cast may end that life, and
// then `Cast` and `CastDue` give false. Times are in milliseconds, and real.
class SpawnManager : public PooledManager {
 public:
  void SetOwner(EntityCreature& creature) override;
  void Release() override;

 protected:
  using SkillsByTime = platform::OrderedMap<int32_t, int32_t>;

  // 0 is no skill.
  bool Cast(int32_t skill, uint32_t targetId = 0);
  // Casts the skills whose time since the beginning is over, each once.
  bool CastDue(const SkillsByTime& skills);

  // Hides its model, and takes its entity out of the world after so long.
  void Vanish(int32_t delay);

  double startTime = 0;         // in seconds
  std::set<int32_t> castTimes;  // whose skills have had their turn

 private:
  virtual void PlaySkill(int32_t skill, uint32_t targetId) = 0;
};
