#pragma once

#include <cstdint>
#include <memory>

#include "combat/action/skill_action_manager.h"
#include "combat/skill/skill_runner.h"
#include "combat/skill/skill_slot.h"
#include "combat/skill/skill_subject.h"

// The casts of a creature that the client judges.
class SkillSubjectManager final : public SkillRunner<SkillSubject, SkillActionManager> {
 public:
  SkillSubjectManager() : SkillRunner("SkillSubjectManager,Update") {}

  // Begins a cast, in the call. `assignId` is the target that somebody has named, or 0. An unknown skill is
  // refused.
  void AddSkill(int32_t skillID, uint32_t assignId, SkillSlot slot);
  // The button was let go: ends those casts of the skill that wait for that.
  void LetGo(int32_t skillID);

  // Begins an action that another one has brought about. No cast holds it.
  void CreateSkillAction(int32_t skillID, int32_t skillActionID,
                         const platform::Matrix& ownerWorldMatrixOnSkillActive, uint32_t mainTargetID);
  // Begins an action of a cast, in the call.
  void AddSkillAction(std::unique_ptr<SkillAction> action) { actions.AddSkillAction(std::move(action)); }
};
