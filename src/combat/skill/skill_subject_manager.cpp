#include "combat/skill/skill_subject_manager.h"

#include "combat/data/combat_logic_object_pool.h"
#include "world/entity/entity_creature.h"

using Pool = CombatLogicObjectPool;

void SkillSubjectManager::AddSkill(int32_t skillID, uint32_t assignId, SkillSlot slot) {
  std::unique_ptr<SkillSubject> run = Pool::CreateSkillSubject(skillID, slot);
  if (!run) return;
  run->assignTargetID = assignId;
  MakeWayFor(*run) ? AddSkillSubject(std::move(run)) : GiveBack(std::move(run));
}

void SkillSubjectManager::LetGo(int32_t skillID) {
  runs.Walk([skillID](SkillSubject& run) {
    if (run.skillID == skillID) run.LetGo();
  });
}

void SkillSubjectManager::CreateSkillAction(int32_t skillID, int32_t skillActionID,
                                            const platform::Matrix& ownerWorldMatrixOnSkillActive,
                                            uint32_t mainTargetID) {
  std::unique_ptr<SkillAction> action = Pool::CreateSkillAction(skillActionID);
  if (!action) return;
  action->SetOwner(*owner);
  action->skillID = skillID;
  action->ownerWorldMatrixOnSkillActive = ownerWorldMatrixOnSkillActive;
  action->SetMainTarget(mainTargetID);
  AddSkillAction(std::move(action));
}
