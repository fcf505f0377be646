#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "combat/data/running_list.h"
#include "combat/managers/pooled_manager.h"

class SkillSubject;
class SkillSubjectServer;

// Runs the casts of a creature, from the call that adds one to its end. Each of them may cast again, break
// and end others, and take the creature out of the world.
template <class Run> class SkillRunner : public PooledManager {
 public:
  SkillRunner();
  ~SkillRunner() override;

  // All casts go, without their last effects.
  void Release() override;

  void BreakCurSkill();
  // The skills whose casts run now, the oldest first.
  std::vector<int32_t> GetCurSkillSubjects() const;

 protected:
  // A cast that takes time breaks the others. False if that has taken the creature out of the world.
  bool MakeWayFor(const Run& run);
  void AddSkillSubject(std::unique_ptr<Run> run);  // it begins in the call
  void Remove(const Run& run);                     // one that has ended
  static void GiveBack(std::unique_ptr<Run> run);

  RunningList<Run> runs;

 private:
  void Update() final;
};
