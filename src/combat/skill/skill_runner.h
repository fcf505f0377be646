#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "combat/managers/runner.h"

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
  // The skills whose casts run now, the oldest first.
  std::vector<int32_t> GetCurSkillSubjects() const {
    std::vector<int32_t> skills;
    runs.Walk([&](const Run& run) { skills.push_back(run.skillID); });
    return skills;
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
