#include "combat/action/skill_action.h"

#include "world/entity/entity_creature.h"

void SkillActionBase::Reset(std::shared_ptr<SkillActionData> data) {
  row = std::move(data);
  modifiers.clear();
  SetMainTarget(0);
}

void SkillActionBase::SetOwner(EntityCreature& creature) {
  owner = creature;
  actHandler.Clear();
  actHandler.SetOwner(creature);
}

void SkillActionBase::Clear() {
  owner = nullptr;
  row = nullptr;
}

void SkillAction::Reset(std::shared_ptr<SkillActionData> data) {
  SkillActionBase::Reset(std::move(data));
  assignTargetID = 0;
}
