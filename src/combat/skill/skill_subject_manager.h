#pragma once

#include <cstdint>

#include "combat/managers/pooled_manager.h"
#include "combat/skill/skill_slot.h"

namespace platform {
struct Matrix;
}

// Runs the casts of a creature that the client judges. Not built yet.
class SkillSubjectManager final : public PooledManager {
 public:
  // It begins in the call. `assignId` is the target that somebody has named, or 0.
  void AddSkill(int32_t skillID, uint32_t assignId, SkillSlot slot);
  void BreakCurSkill();
  // Ends those casts of the skill that wait for the button to be let go.
  void ReleaseSkill(int32_t skillID);

  // An action that another one has brought about. No cast holds it.
  void CreateSkillAction(int32_t skillID, int32_t skillActionID,
                         const platform::Matrix& ownerWorldMatrixOnSkillActive, uint32_t mainTargetID);
};
