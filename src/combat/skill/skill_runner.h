#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "combat/managers/runner.h"
#include "combat/skill/skill_run.h"

// Runs the casts of a creature, and the actions that they bring about.
template <class Run, class Actions> class SkillRunner : public Runner<Run> {
 public:
  void SetOwner(EntityCreature& creature) override {
    Runner<Run>::SetOwner(creature);
    actions.SetOwner(creature);
  }
  void Release() override {
    Runner<Run>::Release();
    actions.Release();
  }

  void BreakCurSkill() { runs.Walk(&Run::Break); }
  // The skills whose casts run now, with their states, the oldest first.
  std::vector<std::pair<int32_t, SkillState>> GetCurCasts() const {
    std::vector<std::pair<int32_t, SkillState>> casts;
    runs.Walk([&](const Run& run) { casts.emplace_back(run.skillID, run.curState()); });
    return casts;
  }

 protected:
  using Runner<Run>::Runner;
  using Runner<Run>::runs;

  // A cast that takes time breaks the others. False if that has taken the creature out of the world.
  bool MakeWayFor(const Run& run) {
    const PooledManager::Stay stay(*this);
    if (run.row->actionCutTime > 0) BreakCurSkill();
    return static_cast<bool>(stay);
  }
  // Begins the cast, in the call.
  void AddSkillSubject(std::unique_ptr<Run> run) { runs.Add(std::move(run)).Start(*this->owner); }

  Actions actions;
};
